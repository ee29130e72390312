#include "server/storage/records.h"

#include <fmt/format.h>
#include <google/protobuf/descriptor.h>

#include "protocol/account.pb.h"
#include "protocol/chat.pb.h"
#include "protocol/chess.pb.h"
#include "protocol/map.pb.h"
#include "protocol/market.pb.h"
#include "protocol/quest.pb.h"
#include "server/storage/records.pb.h"

namespace server {

using namespace google::protobuf;

namespace {

// Maps each message to its record, and their fields to each other.
class Counterparts {
public:
    Counterparts() {
        Connect<protodata::UserData, records::Player>();
        Connect<protodata::SystemSettingData, records::Settings>();
        Connect<protodata::SkinData, records::Look>();
        Connect<protodata::S2C_87_get_skin_list, records::Skins>();
        Connect<protodata::S2C_91_get_train_status, records::Train>();
        Connect<protodata::S2C_81_get_lucky_cat_status, records::CoinBanks>();
        Connect<protodata::S2C_145_get_chips_market_status, records::SkinMarket>();
        Connect<protodata::S2C_149_get_package_market_status, records::PackageMarket>();
        Connect<protodata::S2C_367_get_quest_status, records::Quests>();
        Connect<protodata::S2C_415_get_map_status, records::Academy>();
        Connect<protodata::S2C_341_get_unread_red_dot, records::RedDots>();
        Connect<protodata::FriendData, records::Friendship>();
        Connect<protodata::GameInfoData, records::Game>();
        Connect<protodata::SquadMessageData, records::ChatEntry>();
    }

    const Descriptor& RecordOf(const Descriptor& message) const {
        if (message.file() == records::Player::descriptor()->file()) return message;
        const auto found = records_.find(&message);
        if (found == records_.end())
            throw std::logic_error(fmt::format("there is no record for {}", message.name()));
        return *found->second;
    }
    // Returns nothing for fields that aren't stored.
    const FieldDescriptor* Of(const FieldDescriptor* field) const {
        const auto found = fields_.find(field);
        return found == fields_.end() ? nullptr : found->second;
    }

private:
    template <class Message, class Record>
    void Connect() {
        Connect(*Message::descriptor(), *Record::descriptor());
    }
    void Connect(const Descriptor& message, const Descriptor& record) {
        if (!records_.emplace(&message, &record).second) return;
        for (int i = 0; i < message.field_count(); ++i) {
            const auto& name = message.field(i)->name();
            if (!record.FindFieldByName(name) && !record.IsReservedName(name))
                throw std::logic_error(
                    fmt::format("{} neither contains nor reserves {}", record.full_name(), name));
        }
        for (int i = 0; i < record.field_count(); ++i) {
            const FieldDescriptor* kept = record.field(i);
            const FieldDescriptor* field = message.FindFieldByName(kept->name());
            if (!field)
                throw std::logic_error(fmt::format("{} has no {} any more", message.name(), kept->name()));
            fields_[field] = kept;
            fields_[kept] = field;
            if (kept->message_type()) Connect(*field->message_type(), *kept->message_type());
        }
    }

    std::unordered_map<const Descriptor*, const Descriptor*> records_;
    std::unordered_map<const FieldDescriptor*, const FieldDescriptor*> fields_;
};

const Counterparts& Known() {
    static const Counterparts counterparts;
    return counterparts;
}

void Copy(const Message& from, Message& to);

// Copies a single value, or one value of a repeated field. Records store enumerators as numbers.
void CopyValue(const Message& from, const FieldDescriptor* field, int index, Message& to,
               const FieldDescriptor* target) {
    const Reflection& source = *from.GetReflection();
    const Reflection& reflection = *to.GetReflection();
    const auto copy = [&](auto get, auto getOne, auto set, auto add) {
        if (field->is_repeated()) {
            (reflection.*add)(&to, target, (source.*getOne)(from, field, index));
        } else {
            (reflection.*set)(&to, target, (source.*get)(from, field));
        }
    };
    switch (field->cpp_type()) {
        case FieldDescriptor::CPPTYPE_INT32:
            if (target->cpp_type() == FieldDescriptor::CPPTYPE_ENUM)
                return copy(&Reflection::GetInt32, &Reflection::GetRepeatedInt32, &Reflection::SetEnumValue,
                            &Reflection::AddEnumValue);
            return copy(&Reflection::GetInt32, &Reflection::GetRepeatedInt32, &Reflection::SetInt32,
                        &Reflection::AddInt32);
        case FieldDescriptor::CPPTYPE_ENUM:
            return copy(&Reflection::GetEnumValue, &Reflection::GetRepeatedEnumValue, &Reflection::SetInt32,
                        &Reflection::AddInt32);
        case FieldDescriptor::CPPTYPE_INT64:
            return copy(&Reflection::GetInt64, &Reflection::GetRepeatedInt64, &Reflection::SetInt64,
                        &Reflection::AddInt64);
        case FieldDescriptor::CPPTYPE_FLOAT:
            return copy(&Reflection::GetFloat, &Reflection::GetRepeatedFloat, &Reflection::SetFloat,
                        &Reflection::AddFloat);
        case FieldDescriptor::CPPTYPE_BOOL:
            return copy(&Reflection::GetBool, &Reflection::GetRepeatedBool, &Reflection::SetBool,
                        &Reflection::AddBool);
        case FieldDescriptor::CPPTYPE_STRING:
            // Newer versions of protobuf overload SetString, so its address would be ambiguous.
            if (field->is_repeated())
                return reflection.AddString(&to, target, source.GetRepeatedString(from, field, index));
            return reflection.SetString(&to, target, source.GetString(from, field));
        case FieldDescriptor::CPPTYPE_MESSAGE:
            if (field->is_repeated())
                return Copy(source.GetRepeatedMessage(from, field, index),
                            *reflection.AddMessage(&to, target));
            return Copy(source.GetMessage(from, field), *reflection.MutableMessage(&to, target));
        default:
            throw std::logic_error(fmt::format("records can't contain fields like {}", field->full_name()));
    }
}

void Copy(const Message& from, Message& to) {
    std::vector<const FieldDescriptor*> filled;
    from.GetReflection()->ListFields(from, &filled);
    for (const FieldDescriptor* field : filled) {
        const FieldDescriptor* target = Known().Of(field);
        if (!target) continue;
        const int count = field->is_repeated() ? from.GetReflection()->FieldSize(from, field) : 1;
        for (int i = 0; i < count; ++i) CopyValue(from, field, i, to, target);
    }
}

std::unique_ptr<Message> NewRecord(const Descriptor& record) {
    return std::unique_ptr<Message>(MessageFactory::generated_factory()->GetPrototype(&record)->New());
}

}  // namespace

std::string Encode(const Message& message) {
    const Descriptor& type = Known().RecordOf(*message.GetDescriptor());
    if (&type == message.GetDescriptor()) return message.SerializeAsString();
    const auto record = NewRecord(type);
    Copy(message, *record);
    return record->SerializeAsString();
}

void Decode(std::string_view bytes, Message& message) {
    const Descriptor& type = Known().RecordOf(*message.GetDescriptor());
    const auto record = NewRecord(type);
    if (!record->ParseFromArray(bytes.data(), static_cast<int>(bytes.size())))
        throw UnreadableRecord(fmt::format("a damaged record of type {}", type.name()));
    record->DiscardUnknownFields();
    if (&type == message.GetDescriptor()) {
        message.CopyFrom(*record);
    } else {
        message.Clear();
        Copy(*record, message);
    }
}

std::string_view RecordName(const Descriptor& message) {
    return Known().RecordOf(message).name();
}

}  // namespace server

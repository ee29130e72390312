#include "tools/connection_stress/damaged_frames.h"

#include <google/protobuf/message.h>

#include "engine/core/random.h"
#include "protocol/big_endian.h"
#include "protocol/message_table.h"

using engine::Random;
using google::protobuf::FieldDescriptor;
using google::protobuf::Message;

namespace {

void Fill(Message& message, int depth) {
    const auto* reflection = message.GetReflection();
    for (int i = 0; i < message.GetDescriptor()->field_count(); ++i) {
        const FieldDescriptor* field = message.GetDescriptor()->field(i);
        if (field->cpp_type() == FieldDescriptor::CPPTYPE_MESSAGE && depth < 3) {
            Fill(field->is_repeated() ? *reflection->AddMessage(&message, field)
                                      : *reflection->MutableMessage(&message, field),
                 depth + 1);
        } else if (field->cpp_type() == FieldDescriptor::CPPTYPE_STRING && !field->is_repeated()) {
            reflection->SetString(&message, field, "e4 e5");
        } else if (field->cpp_type() == FieldDescriptor::CPPTYPE_INT64 && !field->is_repeated()) {
            reflection->SetInt64(&message, field, 1'800'000'000);
        }
    }
}

std::string Number(std::int32_t number) {
    std::string bytes;
    protodata::AppendNumber(bytes, number);
    return bytes;
}

}  // namespace

DamagedFrames::DamagedFrames() {
    for (const int id : protodata::MessageIds()) {
        if (id % 2 == 0) continue;
        const std::unique_ptr<Message> message(protodata::FindMessageType(id)->New());
        Fill(*message, 0);
        const std::string payload = message->SerializeAsString();
        sound_.push_back(Number(static_cast<std::int32_t>(16 + payload.size())) + Number(0) + Number(1) +
                         Number(id) + payload);
    }
}

const std::string& DamagedFrames::Next() {
    Random& random = Random::Get();
    const auto place = [&](std::size_t size) {
        return static_cast<std::size_t>(random.Range(0, static_cast<int>(size)));
    };
    damaged_ = sound_[place(sound_.size())];
    switch (random.Range(0, 4)) {
        case 0:  // a length, which may be invalid
            damaged_.replace(0, 4, Number(random.Range(-1000, 1 << 25)));
            break;
        case 1:  // an id of another message, or of none
            damaged_.replace(12, 4, Number(random.Range(-1, protodata::MessageIds().back() + 9)));
            break;
        case 2:  // lost bytes
            damaged_.resize(place(damaged_.size()));
            break;
        default:
            for (int i = random.Range(1, 9); i > 0; --i)
                damaged_[place(damaged_.size())] = static_cast<char>(random.Range(0, 256));
    }
    return damaged_;
}

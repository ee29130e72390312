#include "framework/files/io_utils.h"

#include <fmt/format.h>
#include <openssl/evp.h>

#include <algorithm>
#include <stdexcept>

#include "engine/core/log.h"
#include "engine/data/cipher.h"
#include "engine/data/files.h"
#include "framework/device/platform.h"

namespace braxel {
namespace {

namespace fs = std::filesystem;

template <class F>
bool Try(const char* action, const fs::path& path, F&& function) {
    try {
        function();
        return true;
    } catch (const std::exception& error) {
        engine::log::Warning("can't {} {}: {}", action, path.string(), error.what());
        return false;
    }
}

std::string MD5(std::string_view bytes, const char* digit) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned length = 0;
    if (!EVP_Digest(bytes.data(), bytes.size(), digest, &length, EVP_md5(), nullptr)) {
        throw std::runtime_error("MD5 is not available");
    }
    std::string text;
    for (unsigned i = 0; i < length; ++i) text += fmt::format(fmt::runtime(digit), digest[i]);
    return text;
}

bool CopyTree(const fs::path& src, const fs::path& dst, fs::copy_options existing) {
    return Try("copy", src, [&] {
        fs::create_directories(dst);
        fs::copy(src, dst, fs::copy_options::recursive | existing);
    });
}

// Only accepts and returns whole blocks.
std::string Rijndael(std::string_view blocks, std::string_view key, std::string_view iv, bool encrypt) {
    const EVP_CIPHER* cipher = key.size() == 32   ? EVP_aes_256_cbc()
                               : key.size() == 24 ? EVP_aes_192_cbc()
                               : key.size() == 16 ? EVP_aes_128_cbc()
                                                  : nullptr;
    if (!cipher) throw std::invalid_argument("Key");
    if (iv.size() != 16) throw std::invalid_argument("Iv");
    const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> context(EVP_CIPHER_CTX_new(),
                                                                             EVP_CIPHER_CTX_free);
    const auto bytes = [](std::string_view text) {
        return reinterpret_cast<const unsigned char*>(text.data());
    };
    std::string result(blocks.size() + 16, '\0');
    int length = 0;
    if (!context || !EVP_CipherInit_ex(context.get(), cipher, nullptr, bytes(key), bytes(iv), encrypt) ||
        !EVP_CIPHER_CTX_set_padding(context.get(), 0) ||
        !EVP_CipherUpdate(context.get(), reinterpret_cast<unsigned char*>(result.data()), &length,
                          bytes(blocks), static_cast<int>(blocks.size()))) {
        throw std::runtime_error("the cipher has failed");
    }
    result.resize(static_cast<std::size_t>(length));
    return result;
}

}  // namespace

bool IOUtils::ExistsFile(const Path& path) {
    std::error_code ignored;
    return fs::is_regular_file(path, ignored);
}

std::optional<std::string> IOUtils::ReadFileBytes(const Path& path) {
    std::optional<std::string> content;
    if (ExistsFile(path)) Try("read", path, [&] { content = engine::ReadFile(path); });
    return content;
}

std::string IOUtils::ReadFileText(const Path& path) {
    std::string text = ReadFileBytes(path).value_or("");
    if (text.starts_with("\xEF\xBB\xBF")) text.erase(0, 3);
    return text;
}

std::int64_t IOUtils::GetFileSize(const Path& path) {
    return static_cast<std::int64_t>(fs::file_size(path));
}

bool IOUtils::WriteFileBytes(const Path& path, std::string_view data) {
    return Try("write", path, [&] { engine::ReplaceFile(path, data); });
}

bool IOUtils::CopyFile(const Path& src, const Path& dst) {
    const auto content = ReadFileBytes(src);
    return content && WriteFileBytes(dst, *content);
}

void IOUtils::MoveFile(const Path& src, const Path& dst) {
    if (ExistsFile(src)) fs::rename(src, dst);
}

bool IOUtils::DeleteFile(const Path& path) {
    return !ExistsFile(path) || Try("delete", path, [&] { fs::remove(path); });
}

bool IOUtils::ExistsDirectory(const Path& path) {
    std::error_code ignored;
    return fs::is_directory(path, ignored);
}

bool IOUtils::CreateDirectory(const Path& path) {
    return Platform::CreateDirectory(path);
}

std::vector<IOUtils::Path> IOUtils::GetDirectories(const Path& folder) {
    std::vector<Path> found;
    Try("list", folder, [&] {
        for (const auto& entry : fs::directory_iterator(folder)) {
            if (entry.is_directory()) found.push_back(entry);
        }
    });
    return found;
}

std::vector<IOUtils::Path> IOUtils::GetFiles(const Path& folder, bool inSubfolders) {
    std::vector<Path> found;
    if (!ExistsDirectory(folder)) return found;
    Try("list", folder, [&] {
        for (auto entry = fs::recursive_directory_iterator(folder); entry != fs::end(entry); ++entry) {
            if (!inSubfolders) entry.disable_recursion_pending();
            if (entry->is_regular_file()) found.push_back(*entry);
        }
    });
    return found;
}

bool IOUtils::ClearDirectory(const Path& folder, const std::vector<std::string>& except) {
    if (!ExistsDirectory(folder)) return true;
    return Try("clear", folder, [&] {
        const std::vector<fs::directory_entry> entries{fs::directory_iterator(folder), {}};
        for (const auto& entry : entries) {
            const bool stays = !entry.is_directory() &&
                               std::ranges::find(except, entry.path().filename().string()) != except.end();
            if (!stays) fs::remove_all(entry);
        }
    });
}

bool IOUtils::DeleteDirectory(const Path& folder) {
    return !ExistsDirectory(folder) || Try("delete", folder, [&] { fs::remove_all(folder); });
}

bool IOUtils::DeleteAllFilesOfDirectory(const Path& folder) {
    bool all = true;
    for (const Path& file : GetFiles(folder, true)) all = DeleteFile(file) && all;
    return all;
}

bool IOUtils::CopyAllFile(const Path& src, const Path& dst) {
    return CopyTree(src, dst, fs::copy_options::overwrite_existing);
}

bool IOUtils::MergeDirectoryrecursive(const Path& sourceDir, const Path& targetDir) {
    std::error_code ignored;
    if (!ExistsDirectory(sourceDir) || fs::equivalent(sourceDir, targetDir, ignored)) return false;
    return CopyTree(sourceDir, targetDir, fs::copy_options::skip_existing);
}

std::optional<std::string> IOUtils::GetFileMD5(const Path& path) {
    const auto content = ReadFileBytes(path);
    if (!content) return {};
    return MD5(*content, "{:02X}");
}

std::string IOUtils::GetStringMD5(std::string_view text) {
    return MD5(text, "{:02x}");
}

std::string IOUtils::EncryptByRijndael(std::string_view clearText, std::string_view key,
                                       std::string_view iv) {
    if (clearText.empty()) throw std::invalid_argument("ClearText");
    std::string blocks(clearText);
    blocks.resize((blocks.size() + 15) / 16 * 16);
    return engine::ToBase64(Rijndael(blocks, key, iv, true));
}

std::string IOUtils::DecryptByRijndael(std::string_view ciphertext, std::string_view key,
                                       std::string_view iv) {
    const auto blocks = engine::FromBase64(ciphertext);
    if (!blocks || blocks->empty() || blocks->size() % 16 != 0) throw std::invalid_argument("CipherText");
    return Rijndael(*blocks, key, iv, false);
}

}  // namespace braxel

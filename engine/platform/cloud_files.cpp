#include "engine/platform/cloud_files.h"

#include "engine/core/main_thread_queue.h"
#include "engine/data/files.h"

namespace engine {

void CloudFiles::Put(const std::string& name, const std::string& bytes, std::function<void(float)> progress,
                     std::function<void(Result, const std::string& error)> done) {
    std::string error;
    try {
        // Uses only the last part of the name, so that no file is written outside the folder.
        ReplaceFile(folder_ / std::filesystem::path(name).filename(), bytes);
    } catch (const std::exception& failure) {
        error = failure.what();
    }
    MainThreadQueue::Get().Post(
        [error, progress = std::move(progress), done = std::move(done)] {
            if (error.empty() && progress) progress(1);
            if (done) done(error.empty() ? Result::Done : Result::Failed, error);
        },
        "upload");
}

}  // namespace engine

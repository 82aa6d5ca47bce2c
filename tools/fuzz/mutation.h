#pragma once
// Makes broken scripts out of sound ones, and runs them. The same seed gives the same scripts.

#include "core/clock.h"
#include "core/json.h"
#include "core/random.h"
#include "script/script.h"

#include <array>
#include <memory>
#include <string>
#include <vector>

class mutation {
public:
    explicit mutation(unsigned seed);
    ~mutation();
    std::string next();
    void run(const std::string& input);
    long ended() const { return ended_; }  // inputs that ran without an error

private:
    void run_as(const std::string& input, const dialect& language);
    std::size_t any(std::size_t count) { return count ? random_.whole(0, static_cast<int>(count) - 1) : 0; }
    void change(std::string& text);

    random_source random_;
    std::vector<std::string> scripts_;
    std::shared_ptr<manual_clock> clock_ = std::make_shared<manual_clock>();
    std::shared_ptr<time_source> clock_before_;
    long ended_ = 0;
};

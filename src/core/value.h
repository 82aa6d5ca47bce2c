#pragma once
// The one dynamic value that saves, screens, mods and JSON share. Numbers, booleans and handles copy without touching memory;
// texts, arrays, records and functions are shared by reference and live as long as a reference holds them. Objects that hold
// each other are never freed, unless the code that made such a ring opens it again with clear(). Nothing here is locked, so
// only the thread that runs the game's logic may use values.

#include "core/small_memory.h"

#include <cstdint>
#include <initializer_list>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

class value;
class array;
class record;
class function;

enum class value_type : std::uint8_t { undefined, boolean, number, instance, asset, text, array, record, function };

// A reference-counted object. `release` deletes it with the last reference.
class counted {
public:
    counted() = default;
    counted(const counted&) = delete;
    counted& operator=(const counted&) = delete;
    virtual ~counted();
    static void* operator new(std::size_t size) { return small_allocate(size); }
    static void operator delete(void* memory, std::size_t size) { small_free(memory, size); }

    void retain() const noexcept { ++references_; }
    void release() const noexcept
    {
        if (--references_ == 0)
            destroy();
    }
    std::uint32_t references() const noexcept { return references_; }

private:
    template <typename T> friend class weak;
    // Weak references point to the witness of their object. It outlives the object, and then holds null.
    struct witness {
        const counted* object;
        std::uint32_t references;
    };

    void destroy() const noexcept;
    witness* watch() const;
    static void unwatch(witness* w);

    mutable std::uint32_t references_ = 0;
    mutable bool watched_ = false;  // has a witness, which a table in value.cpp finds; few objects have one
protected:
    std::uint8_t flags_ = 0;  // for derived classes; it lies in what would be padding, so it takes no memory
};

template <typename T> class ref {
public:
    ref() = default;
    ref(std::nullptr_t) {}
    explicit ref(T* object) : object_(object)
    {
        if (object_)
            object_->retain();
    }
    ref(const ref& other) : ref(other.object_) {}
    ref(ref&& other) noexcept : object_(std::exchange(other.object_, nullptr)) {}
    template <typename U>
    requires std::is_convertible_v<U*, T*> ref(const ref<U>& other) : ref(other.get()) {}
    ~ref()
    {
        if (object_)
            object_->release();
    }
    ref& operator=(ref other) noexcept
    {
        std::swap(object_, other.object_);
        return *this;
    }

    T* get() const { return object_; }
    T& operator*() const { return *object_; }
    T* operator->() const { return object_; }
    explicit operator bool() const { return object_ != nullptr; }
    friend bool operator==(const ref& a, const ref& b) { return a.object_ == b.object_; }

private:
    T* object_ = nullptr;
};

template <typename T, typename... Arguments> ref<T> make_ref(Arguments&&... arguments)
{
    return ref<T>(new T(std::forward<Arguments>(arguments)...));
}

// Tells whether an array, record or function is still alive, and never keeps it alive.
template <typename T> class weak {
public:
    weak() = default;
    weak(const ref<T>& object) : weak(object.get()) {}
    explicit weak(const T* object) : witness_(object ? object->watch() : nullptr)
    {
        if (witness_)
            ++witness_->references;
    }
    weak(const weak& other) : witness_(other.witness_)
    {
        if (witness_)
            ++witness_->references;
    }
    weak(weak&& other) noexcept : witness_(std::exchange(other.witness_, nullptr)) {}
    ~weak() { counted::unwatch(witness_); }
    weak& operator=(weak other) noexcept
    {
        std::swap(witness_, other.witness_);
        return *this;
    }

    bool alive() const { return witness_ && witness_->object; }
    T* get() const { return alive() ? const_cast<T*>(static_cast<const T*>(witness_->object)) : nullptr; }
    ref<T> lock() const { return ref<T>(get()); }

private:
    counted::witness* witness_ = nullptr;
};

// The text of a value, which never changes. The keys of records are interned texts: each spelling has one object, which lives
// for the whole run, so keys are compared by their address.
class shared_text {
public:
    // Joins both texts. The caller has to release the result.
    static shared_text* make(std::string_view content, std::string_view more = {});
    static const shared_text* intern(std::string_view content);

    std::string_view view() const { return {characters(), length_}; }
    const shared_text* interned() const;  // the interned text of this spelling; it is looked up only once
    void retain() const noexcept { ++references_; }
    void release() const noexcept
    {
        if (--references_ == 0)
            free_text(this);
    }

private:
    shared_text() = default;
    static void free_text(const shared_text* text) noexcept;
    const char* characters() const { return reinterpret_cast<const char*>(this + 1); }

    mutable std::uint32_t references_ = 1;
    std::uint32_t length_ = 0;
    mutable const shared_text* key_ = nullptr;
};

// The name of a record's member. Make it once and keep it: `static const key quantity{"quantity"};`
class key {
public:
    constexpr key() = default;
    explicit key(std::string_view name) : text_(shared_text::intern(name)) {}
    explicit key(const shared_text* text) : text_(text->interned()) {}

    std::string_view view() const { return text_ ? text_->view() : std::string_view{}; }
    std::string str() const { return std::string(view()); }
    const shared_text* text() const { return text_; }
    explicit operator bool() const { return text_ != nullptr; }
    friend bool operator==(key a, key b) { return a.text_ == b.text_; }

private:
    const shared_text* text_ = nullptr;
};

// A sprite, a sound, a kind or anything else that the engine numbers from 0. engine/world/assets.h names the categories.
struct asset_id {
    std::uint32_t category = 0;
    std::int32_t index = -1;
    friend bool operator==(asset_id, asset_id) = default;
};

// An instance by its id, which is never reused; the engine turns it into an object.
struct instance_id {
    std::uint64_t id = 0;
    friend bool operator==(instance_id, instance_id) = default;
};

class value {
public:
    value() noexcept : type_(value_type::undefined) {}
    value(bool b) noexcept : type_(value_type::boolean) { bits_.number = b; }
    template <typename T>
    requires(std::is_arithmetic_v<T> && !std::is_same_v<T, bool>) value(T n)
    noexcept : type_(value_type::number) { bits_.number = static_cast<double>(n); }
    value(instance_id i) noexcept : type_(value_type::instance) { bits_.instance = i; }
    value(asset_id a) noexcept : type_(value_type::asset) { bits_.asset = a; }
    value(std::string_view s) : type_(value_type::text) { bits_.text = shared_text::make(s); }
    value(const std::string& s) : value(std::string_view(s)) {}
    value(const char* s) : value(std::string_view(s)) {}
    value(key k) : value()
    {
        if (k)
            *this = value(k.text());
    }
    value(const shared_text* s) : type_(value_type::text)
    {
        bits_.text = s;
        s->retain();
    }
    // An empty reference becomes undefined.
    value(array* a);
    value(record* r);
    value(function* f);
    template <typename T> value(const ref<T>& object) : value(object.get()) {}
    template <typename T>
    requires(!std::is_convertible_v<T*, array*> && !std::is_convertible_v<T*, record*> && !std::is_convertible_v<T*, function*>)
        value(T*)
    = delete;  // a stray pointer must not turn into true

    value(const value& other) noexcept : type_(other.type_), bits_(other.bits_) { retain(); }
    value(value&& other) noexcept : type_(std::exchange(other.type_, value_type::undefined)), bits_(other.bits_) {}
    ~value() { release(); }
    // Releases the old content last, as `other` may be a part of it.
    value& operator=(const value& other) noexcept
    {
        other.retain();
        const value_type old_type = std::exchange(type_, other.type_);
        const payload old = std::exchange(bits_, other.bits_);
        release(old_type, old);
        return *this;
    }
    value& operator=(value&& other) noexcept
    {
        std::swap(type_, other.type_);
        std::swap(bits_, other.bits_);
        return *this;
    }

    static value joined(std::string_view a, std::string_view b);  // texts

    // The same as assigning, in as few steps as can be, for the script engine's inner loop.
    void store_number(double n) noexcept
    {
        clear();
        type_ = value_type::number;
        bits_.number = n;
    }
    void store_boolean(bool b) noexcept
    {
        clear();
        type_ = value_type::boolean;
        bits_.number = b;
    }
    void clear() noexcept { release(std::exchange(type_, value_type::undefined), bits_); }

    value_type type() const { return type_; }
    bool is_undefined() const { return type_ == value_type::undefined; }
    bool is_boolean() const { return type_ == value_type::boolean; }
    bool is_number() const { return type_ == value_type::number; }
    bool is_text() const { return type_ == value_type::text; }
    bool is_array() const { return type_ == value_type::array; }
    bool is_record() const { return type_ == value_type::record; }
    bool is_function() const { return type_ == value_type::function; }
    bool is_instance() const { return type_ == value_type::instance; }
    bool is_asset() const { return type_ == value_type::asset; }

    // Reads that never fail: a value of another type gives the default. Booleans read as 1 and 0.
    double number(double otherwise = 0) const { return has_number() ? bits_.number : otherwise; }
    int whole(int otherwise = 0) const;  // cut toward zero, kept inside int
    bool boolean(bool otherwise = false) const { return has_number() ? bits_.number > 0.5 : otherwise; }
    std::string_view text(std::string_view otherwise = {}) const { return is_text() ? bits_.text->view() : otherwise; }
    instance_id instance() const { return is_instance() ? bits_.instance : instance_id{}; }
    asset_id asset() const { return is_asset() ? bits_.asset : asset_id{}; }
    array* as_array() const;  // null when it is none
    record* as_record() const;
    function* as_function() const;
    const shared_text* as_text() const { return is_text() ? bits_.text : nullptr; }

    // True is `true` or a number above 0.5.
    bool truthy() const { return boolean(); }
    explicit operator bool() const = delete;  // say truthy() or !is_undefined()

    // A member of a record, an element of an array; undefined when there is none.
    value operator[](key name) const;
    value operator[](std::string_view name) const;
    value operator[](const char* name) const { return (*this)[std::string_view(name)]; }
    value at(std::size_t index) const;
    std::size_t size() const;  // of an array or record, else 0

private:
    value(value_type type, const counted* object) noexcept : type_(object ? type : value_type::undefined)
    {
        bits_.object = object;
        if (object)
            object->retain();
    }
    counted* object() const { return const_cast<counted*>(bits_.object); }
    bool has_number() const { return type_ == value_type::boolean || type_ == value_type::number; }
    void retain() const noexcept
    {
        if (type_ < value_type::text)
            return;
        if (type_ == value_type::text)
            bits_.text->retain();
        else
            bits_.object->retain();
    }
    void release() noexcept { release(type_, bits_); }

    union payload {
        payload() : number(0) {}
        double number;
        instance_id instance;
        asset_id asset;
        const shared_text* text;
        const counted* object;
    };

    static void release(value_type type, const payload& bits) noexcept
    {
        if (type < value_type::text)
            return;
        if (type == value_type::text)
            bits.text->release();
        else
            bits.object->release();
    }

    value_type type_;
    payload bits_;
};

static_assert(sizeof(value) == 16);

using value_list = std::vector<value, small_allocator<value>>;

class array final : public counted {
public:
    array() = default;
    array(std::initializer_list<value> items) : items(items) {}
    explicit array(value_list items) : items(std::move(items)) {}

    value_list items;

    std::size_t size() const { return items.size(); }
    value at(std::size_t index) const { return index < items.size() ? items[index] : value(); }
    void set(std::size_t index, value v);  // grows the array; the hole holds undefined
    void push(value v) { items.push_back(std::move(v)); }
    auto begin() { return items.begin(); }
    auto end() { return items.end(); }
};

// A table of members, in the order in which they were first set. A key that is absent differs from a key that holds
// undefined. Classes of the game may derive from it to compute some members themselves, as the elements of screens do.
class record : public counted {
public:
    struct member {
        key name;
        value content;
    };
    using member_list = std::vector<member, small_allocator<member>>;

    record();
    record(std::initializer_list<std::pair<std::string_view, value>> members);
    ~record() override;

    const value* find(key name) const  // null when absent; valid until the next change
    {
        const int place = position(name);
        return place < 0 ? nullptr : &members_[place].content;
    }
    value* find(key name) { return const_cast<value*>(std::as_const(*this).find(name)); }
    bool has(key name) const { return find(name) != nullptr; }
    value get(key name) const
    {
        const value* v = find(name);
        return v ? *v : value();
    }
    value get(std::string_view name) const { return get(key(name)); }
    bool has(std::string_view name) const { return has(key(name)); }
    void set(key name, value v);
    void set(std::string_view name, value v) { set(key(name), std::move(v)); }
    bool erase(key name);  // the order of the others stays
    bool erase(std::string_view name) { return erase(key(name)); }
    void clear();
    void reserve(std::size_t count) { members_.reserve(count); }
    std::size_t size() const { return members_.size(); }
    const member_list& members() const { return members_; }

    // Adds a member without looking for an old one: the caller has to know that the record has none of this name.
    void append_new(key name, value v);

    // For the script engine, which remembers where it found a member and looks there first.
    int position(key name) const;  // -1 when absent
    value* at_position(std::uint32_t place, key name)
    {
        return place < members_.size() && members_[place].name == name ? &members_[place].content : nullptr;
    }

    // A derived class overrides these to compute members. False leaves the member to the stored ones.
    virtual bool read_member(key, value&) { return false; }
    virtual bool write_member(key, const value&) { return false; }
    // Finds a function that all records of the class share, for a script that calls `record.name(...)`.
    virtual bool read_method(key, value&) { return false; }
    bool computes_members() const { return flags_ & computed; }

    // Scripts of screens read and write a record through its members `Get` and `Set` when it has them.
    bool has_accessors() const { return flags_ & accessors; }
    bool is_plain() const { return flags_ == 0; }

protected:
    enum : std::uint8_t { computed = 1, accessors = 2 };
    void computes_members(bool yes) { flags_ = yes ? flags_ | computed : flags_ & ~computed; }

private:
    struct index;
    void build_index();

    member_list members_;
    std::unique_ptr<index> index_;  // only for records with many members
};

// A function of a script or of the game. Missing arguments are undefined, extra ones are dropped.
class function : public counted {
public:
    virtual value call(const value& self, std::span<const value> arguments) = 0;
    virtual std::string_view name() const { return {}; }
    bool is_script() const { return flags_ & written_in_script; }

    // When this is set, the function runs with it instead of the caller's self.
    value bound_self;

    value operator()(std::initializer_list<value> arguments = {})
    {
        return call(bound_self, std::span(arguments.begin(), arguments.size()));
    }

protected:
    enum : std::uint8_t { written_in_script = 1 };
};

using arguments = std::span<const value>;
inline value argument(arguments given, std::size_t index) { return index < given.size() ? given[index] : value(); }

// Wraps anything callable as `value(const value& self, arguments)` or `value(arguments)`.
template <typename F> ref<function> make_function(std::string_view name, F body)
{
    struct wrapped final : function {
        wrapped(std::string_view name, F body) : name_(name), body_(std::move(body)) {}
        value call(const value& self, arguments given) override
        {
            if constexpr (std::is_invocable_v<F&, const value&, arguments>)
                return body_(self, given);
            else
                return body_(given);
        }
        std::string_view name() const override { return name_; }
        std::string name_;
        F body_;
    };
    return ref<function>(new wrapped(name, std::move(body)));
}

// Numbers are equal when they differ by less than 0.00001, and booleans count as 1 and 0. Texts are compared by content and
// everything else by identity. Values of other different types are never equal.
bool operator==(const value& a, const value& b);

std::string_view type_name(const value& v);

// Returns the text for logs and screens: whole numbers without decimals, others with two, records and arrays as compact JSON.
std::string to_text(const value& v);
void append_text(std::string& out, const value& v);

// Copies arrays and records all the way down; functions, instances and assets are shared.
value deep_copy(const value& v);

// Merges records key by key, replaces everything else. Changes `into`.
void deep_merge(record& into, const record& from);

// Defined down here, as they need the complete classes.
inline value::value(array* a) : value(value_type::array, a) {}
inline value::value(record* r) : value(value_type::record, r) {}
inline value::value(function* f) : value(value_type::function, f) {}
inline array* value::as_array() const { return is_array() ? static_cast<array*>(object()) : nullptr; }
inline record* value::as_record() const { return is_record() ? static_cast<record*>(object()) : nullptr; }
inline function* value::as_function() const { return is_function() ? static_cast<function*>(object()) : nullptr; }

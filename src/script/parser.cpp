/*
 * Turns the text of a script into a syntax tree by recursive descent with one token of lookahead.
 * script_parse builds a parser for a single text, and file() reads statements until the end.
 * Statements lead into expression(), which goes down through assignment, binary operators,
 * prefixes and postfixes to primary(); blocks, functions and literals lead from there back to
 * expression(). Names are resolved on the way: a stack of locals decides whether a name becomes a
 * local or a plain name, so declarations have to be read in source order. The first problem ends
 * the parse with a script_error that gives its place.
 */
#include "script/parser.h"

#include "core/find.h"
#include "script/lexer.h"

#include <algorithm>
#include <unordered_map>

std::string place_text(script_place place)
{
    return "in a file at (line " + std::to_string(place.line) + ", column " + std::to_string(place.column) + ")";
}

namespace {

// The parser and the compiler are recursive. These limits keep them within the stack and are far beyond what anybody writes.
constexpr int most_levels = 200;
// Bounds the height of the tree, while most_levels bounds the recursion of expression(). Both are
// needed: a chain such as a + b + c + ... leaves levels_ as it is, but every further operator puts
// the tree so far one level deeper.
constexpr int most_depth = 1000;

constexpr const char* malformed = "malformed expression, expected: '(', '[' or '{'";

// Gives the operation that a compound assignment does before it stores. A plain assignment gives
// token::assign, which stands for no operation at all.
token operator_before(token assignment)
{
    switch (assignment) {
    case token::assign_add: return token::add;
    case token::assign_subtract: return token::subtract;
    case token::assign_multiply: return token::multiply;
    case token::assign_divide: return token::divide;
    default: return token::assign;
    }
}

// Reads one text, once. An error leaves levels_ and the block stacks as they were at that moment,
// so a parser that has thrown can't go on.
class parser {
public:
    parser(std::string_view text, const dialect& language)
        : lexer_(text, language), language_(language), tree_(std::make_shared<syntax_tree>())
    {
        // The tree keeps a pointer to the dialect and no copy, so the dialect has to outlive the
        // tree.
        tree_->language = &language;
        next_ = lexer_.next();
    }

    std::shared_ptr<const syntax_tree> file()
    {
        // The whole file is a function without parameters. Its outermost block is never closed, as
        // the parser ends with it.
        tree_->file = make(syntax::function, next_.begins);
        open_block();
        syntax_node* body = make(syntax::block, next_.begins);
        while (!sees(token::end))
            statement(*body);
        add(*tree_->file, body);
        return tree_;
    }

private:
    // Holds a view of the name, so the characters behind it must stay in place until the parser is
    // done. The same goes for the keys of places_.
    struct named_local {
        std::string_view name;
        syntax_local* local;
    };

    // A node's place is where it begins or where it ends, as the dialect has it.
    syntax_node* make(syntax kind, script_place begins, std::initializer_list<syntax_node*> parts = {})
    {
        // Parts, parents and the parser hold plain pointers to nodes, so the container of nodes
        // must not move its elements when it grows.
        syntax_node& node = tree_->nodes.emplace_back();
        node.kind = kind;
        // With places_after, the place depends on when make() is called: it is the end of the
        // token taken last. Reading more tokens before the call moves it.
        node.place = language_.places_after ? ended_ : begins;
        for (syntax_node* part : parts)
            add(node, part);
        return &node;
    }

    // A part must be complete before it is added, since its depth is read here once and later
    // growth wouldn't reach the parents. A null part is kept as a marker and has no depth; match()
    // uses it for `else`.
    void add(syntax_node& node, syntax_node* part)
    {
        node.parts.push_back(part);
        if (!part)
            return;
        node.depth = std::max<std::uint16_t>(node.depth, part->depth + 1);
        if (node.depth > most_depth)
            fail("expressions nested too deeply");
    }

    bool sees(token kind) const { return next_.kind == kind; }

    lexeme take()
    {
        // Has to come before the exchange, which replaces next_ with the token after it.
        ended_ = next_.ends;
        return std::exchange(next_, lexer_.next());
    }

    bool accept(token kind)
    {
        if (!sees(kind))
            return false;
        take();
        return true;
    }

    void expect(token kind, const std::string& message)
    {
        if (!accept(kind))
            fail(message);
    }

    // Reports next_ as the culprit, so it has to be called before that token is taken. The number
    // in brackets is the token's value in the enum, so reordering the enum changes the messages.
    [[noreturn]] void fail(const std::string& message) const
    {
        const std::string got = sees(token::end) ? "end of file"
            : sees(token::semicolon)
            ? "line break ';'"
            : "token '" + std::string(next_.source) + "' (" + std::to_string(static_cast<int>(next_.kind)) + ")";
        throw script_error(place_text(next_.begins) + " when parsing -- " + message + ", got " + got);
    }

    // Reads what follows an operand that was read already, and notes whether it changes a local.
    template <typename Read> syntax_node* after(Read read)
    {
        // A counter rather than a flag lets these calls nest. In `a + (a = 2)` it goes up while
        // the right side is read, so that side is marked. Writes inside a function literal count
        // too, although they concern that function's own locals.
        const int before = local_writes_;
        syntax_node* node = read();
        node->writes_locals = local_writes_ != before;
        return node;
    }

    // Locals

    void open_block() { blocks_.push_back(locals_.size()); }
    // Locals leave in the reverse order of their declaration, so the last entry in each name's
    // list is the one that goes. With an outer x at 0 and an inner x at 2, the list {0, 2} becomes
    // {0} and the outer x is in sight again. Emptied lists stay in the map, hence the checks for
    // empty ones.
    void close_block()
    {
        for (; locals_.size() > blocks_.back(); locals_.pop_back())
            places_[locals_.back().name].pop_back();
        blocks_.pop_back();
    }

    // Only a second declaration in the same block is an error; one from a block further out gets
    // hidden. If the block begins at 3, an x at 1 may be declared again, but an x at 3 or later
    // may not.
    syntax_local* declare(std::string_view name, script_place place)
    {
        std::vector<std::size_t>& places = places_[name];
        if (!places.empty() && places.back() >= blocks_.back())
            throw script_error(place_text(place) + " -- a local variable with the name '" + std::string(name)
                + "' is already defined in this scope");
        // Nodes and locals_ keep this pointer, so the container of locals must not move its
        // elements either.
        syntax_local* local = &tree_->locals.emplace_back();
        places.push_back(locals_.size());
        locals_.push_back({name, local});
        return local;
    }

    // The last place in the list is the innermost. If even that lies before function_start_, so do
    // the others, and the name isn't a local here.
    syntax_local* find_local(std::string_view name) const
    {
        const auto* found = find_in(places_, name);
        const bool in_sight = found && !found->empty() && found->back() >= function_start_;
        return in_sight ? locals_[found->back()].local : nullptr;
    }

    // Statements

    void statement(syntax_node& block)
    {
        if (accept(token::semicolon))
            return;
        // `let` is handled here and not in expression(), so it can't stand inside an expression. A
        // `{` that begins a statement opens a record literal; a bare block needs `do`.
        add(block, sees(token::let_word) ? declaration() : expression());
    }

    syntax_node* declaration()
    {
        take();
        if (!sees(token::name))
            fail("expected identifier after 'let' keyword");
        const lexeme name = take();
        const script_place place = language_.places_after ? name.ends : name.begins;
        syntax_node* node = make(syntax::declare, name.begins);
        if (accept(token::assign))
            add(*node, expression());
        // The name is declared after its content was read, so in `let x = x` the right x is one
        // from further out, or no local at all.
        node->local = declare(name.name, place);
        ++local_writes_;
        return node;
    }

    syntax_node* block(const std::string& kind)
    {
        expect(token::open_brace, "expected opening '{' at the start of '" + kind + "' block");
        open_block();
        syntax_node* node = make(syntax::block, next_.begins);
        while (!sees(token::close_brace)) {
            if (sees(token::end))
                fail("expected closing '}' after '" + kind + "' block");
            statement(*node);
        }
        take();
        close_block();
        return node;
    }

    // Expressions

    syntax_node* expression()
    {
        // Every cycle of the recursion comes through here, nested blocks and functions included,
        // so this one count is enough to bound the stack.
        if (++levels_ > most_levels)
            fail("expressions nested too deeply");
        syntax_node* node = whole_expression();
        --levels_;
        return node;
    }

    // These forms are known only where an expression begins. As an operand, as in `1 + if ...`,
    // they need round brackets, because operands are read by primary().
    syntax_node* whole_expression()
    {
        const script_place begins = next_.begins;
        switch (next_.kind) {
        case token::return_word:
        case token::break_word:
        case token::continue_word: return leave();
        case token::do_word: take(); return block("do");
        case token::if_word: return if_else();
        case token::while_word: return condition_and_block(syntax::loop, "while");
        case token::with_word: return condition_and_block(syntax::with, "with");
        case token::build_word: return condition_and_block(syntax::build, "use");
        case token::match_word: return match();
        case token::function_word: return function(begins);
        default: return assignment();
        }
    }

    syntax_node* leave()
    {
        const lexeme word = take();
        syntax_node* node = make(syntax::leave, word.begins);
        node->op = word.kind;
        const bool ends = sees(token::semicolon) || sees(token::close_brace);
        // In dialects without names_are_members, a `let` after `break` begins the next statement
        // instead of being read as the value of the `break`.
        const bool declares = word.kind == token::break_word && sees(token::let_word) && !language_.names_are_members;
        if (word.kind != token::continue_word && !ends && !declares)
            add(*node, expression());
        return node;
    }

    // The parts are pairs of condition and block, and an odd last part is the `else` block. `if a
    // {} else if b {} else {}` gives five: a, block, b, block, block. The chain stays flat, so its
    // length adds no depth.
    syntax_node* if_else()
    {
        syntax_node* node = make(syntax::if_else, next_.begins);
        do {
            take();
            add(*node, assignment());
            add(*node, block("if"));
            if (!accept(token::else_word))
                return node;
        } while (sees(token::if_word));
        add(*node, block("else"));
        return node;
    }

    syntax_node* condition_and_block(syntax kind, const char* name)
    {
        const script_place begins = take().begins;
        // A `{` can't continue an operand, so it ends the condition and opens the block.
        syntax_node* condition = assignment();
        return make(kind, begins, {condition, block(name)});
    }

    // The parts are the matched value and then a pair for each arm, with null in place of the
    // pattern for `else`. `match x { case 1 {} else {} }` gives x, 1, block, null, block.
    syntax_node* match()
    {
        const script_place begins = take().begins;
        syntax_node* node = make(syntax::match, begins, {expression()});
        expect(token::open_brace, "expected opening '{' before 'match' arms");
        while (!sees(token::close_brace)) {
            if (accept(token::else_word)) {
                add(*node, nullptr);
                add(*node, block("else"));
            } else if (sees(token::name) && next_.source == "case") {
                take();
                add(*node, expression());
                add(*node, block("case"));
            } else {
                fail(sees(token::end) ? "expected closing '}' after 'match' arm"
                                      : "expected 'case' keyword before non-default match arm");
            }
        }
        take();
        return node;
    }

    // The locals around a function are out of its sight.
    syntax_node* function(script_place begins)
    {
        take();
        syntax_node* node = make(syntax::function, begins);
        // Must be set before the parameters are declared, as they are the first locals that the
        // function sees. The old start comes back at the end, since functions nest.
        const auto outer_start = std::exchange(function_start_, locals_.size());
        open_block();
        if (accept(token::open_round))
            parameters(*node);
        else if (!sees(token::open_brace))
            fail("expected opening '(' after 'fun' keyword");
        expect(token::open_brace, "expected opening '{' at the start of 'function' block");
        // The body is read here and not by block(), so that it shares one block with the
        // parameters: a `let` with a parameter's name is then a duplicate.
        syntax_node* body = make(syntax::block, begins);
        while (!sees(token::close_brace)) {
            if (sees(token::end))
                fail("expected closing '}' after 'function' block");
            statement(*body);
        }
        take();
        close_block();
        function_start_ = outer_start;
        add(*node, body);
        return node;
    }

    void parameters(syntax_node& function)
    {
        while (!accept(token::close_round)) {
            if (sees(token::end))
                fail("expected closing ')' after function arguments");
            if (!sees(token::name))
                fail("expected identifier in function arguments");
            const lexeme name = take();
            function.parameters.push_back(declare(name.name, language_.places_after ? name.ends : name.begins));
            // Commas are optional: `(a b)` and `(a, b)` declare the same two parameters.
            accept(token::comma);
        }
    }

    syntax_node* assignment()
    {
        const script_place begins = next_.begins;
        syntax_node* target = operation(0);
        // Relies on the order of the token enum: whatever lies from assign to assign_add counts as
        // an assignment.
        if (next_.kind < token::assign || next_.kind > token::assign_add)
            return target;
        const token op = operator_before(take().kind);
        // Reading a whole expression makes assignments group to the right: in `a = b = 1` the
        // content of the first is the second.
        syntax_node* content = after([&] { return expression(); });
        syntax_node* node = make(syntax::assign, begins, {target, content});
        node->op = op;
        if (target->kind == syntax::local)
            ++local_writes_;
        return node;
    }

    // Reads operators of the level `lowest` and those that bind tighter. All group to the left.
    syntax_node* operation(int lowest)
    {
        const script_place begins = next_.begins;
        syntax_node* left = prefix();
        for (;;) {
            const int level = language_.level(next_.kind);
            // A negative level means that the token is no binary operator, which ends the operand
            // whatever `lowest` is.
            if (level < lowest || level < 0)
                return left;
            const token op = take().kind;
            // One level higher leaves an operator of the same level to the loop, so `a - b - c`
            // becomes (a - b) - c.
            syntax_node* right = after([&] { return operation(level + 1); });
            left = combine(op, begins, left, right);
        }
    }

    syntax_node* combine(token op, script_place begins, syntax_node* left, syntax_node* right)
    {
        switch (op) {
        case token::and_word: return make(syntax::both, begins, {left, right});
        case token::or_word: return make(syntax::either, begins, {left, right});
        case token::pipe_right: return make(syntax::piped, begins, {left, right});
        // Becomes an ordinary call with the left side as the function and the right side as its
        // only argument.
        case token::pipe_left: return make(syntax::call, begins, {left, right});
        default: break;
        }
        syntax_node* node = make(syntax::binary, begins, {left, right});
        node->op = op;
        return node;
    }

    syntax_node* prefix()
    {
        const script_place begins = next_.begins;
        switch (next_.kind) {
        case token::not_word:
        case token::subtract:
        case token::add:
        case token::complement: {
            const token op = take().kind;
            // Takes a postfix and not another prefix, so a second sign needs brackets, as in
            // `-(-x)`.
            syntax_node* operand = postfix();
            // Folds the sign into the number, so `-5` is one literal and no operation. The literal
            // keeps its own place.
            if (op == token::subtract && operand->kind == syntax::literal && operand->content.is_number()) {
                operand->content = -operand->content.number();
                return operand;
            }
            syntax_node* node = make(syntax::prefix, begins, {operand});
            node->op = op;
            return node;
        }
        case token::colon:
            if (!language_.names_are_members)
                return postfix();
            take();
            // Only a primary is read, so a call, index or dot after it doesn't become part of the
            // property.
            return make(syntax::property, begins, {primary()});
        default: return postfix();
        }
    }

    syntax_node* postfix()
    {
        const script_place begins = next_.begins;
        bool constructs = !language_.names_are_members && accept(token::new_word);
        syntax_node* node = primary();
        for (;;) {
            if (accept(token::open_round)) {
                // The first round brackets belong to `new`, later ones call the result: `new
                // a.b(1)(2)` constructs a.b with 1 and then calls what comes out with 2.
                node = make(std::exchange(constructs, false) ? syntax::construct : syntax::call, begins, {node});
                items(*node, token::close_round, "expected closing ')' after function arguments");
                // The node was made right after the opening bracket; where places come after, it
                // has to move to the closing one.
                node->place = language_.places_after ? ended_ : begins;
            } else if (accept(token::open_square)) {
                syntax_node* key = after([&] { return expression(); });
                expect(token::close_square, "expected closing ']' after accessor expression");
                node = make(syntax::index, begins, {node, key});
            } else if (accept(token::dot)) {
                if (!sees(token::name))
                    fail("expected identifier after '.' operator");
                syntax_node* key = make_name(syntax::literal, take());
                node = make(syntax::index, begins, {node, key});
            } else {
                // `new a` without brackets constructs with no arguments.
                return constructs ? make(syntax::construct, begins, {node}) : node;
            }
        }
    }

    // Expressions up to the closing token, with or without commas between them.
    void items(syntax_node& node, token closing, const char* message)
    {
        while (!accept(closing)) {
            if (sees(token::end) || sees(token::close_round) || sees(token::close_square) || sees(token::close_brace))
                fail(message);
            add(node, after([&] { return expression(); }));
            // A comma may be missing or trail at the end, but without one `[a (b)]` is a single
            // item, a call.
            accept(token::comma);
        }
    }

    syntax_node* make_name(syntax kind, const lexeme& name)
    {
        syntax_node* node = make(kind, name.begins);
        node->content = key(name.name);
        return node;
    }

    syntax_node* variable(const lexeme& name)
    {
        // Looked up at once, so a name used ahead of its `let` isn't that local.
        syntax_local* local = find_local(name.name);
        syntax_node* node = make_name(local ? syntax::local : syntax::name, name);
        node->local = local;
        return node;
    }

    syntax_node* primary()
    {
        const script_place begins = next_.begins;
        switch (next_.kind) {
        case token::literal: {
            const lexeme literal = take();
            syntax_node* node = make(syntax::literal, begins);
            node->content = literal.content;
            return node;
        }
        case token::name: return variable(take());
        case token::self_word: take(); return make(syntax::self, begins);
        case token::open_round: {
            take();
            // The brackets leave no node behind, so `(a) = 1` gives the same kinds of nodes as `a
            // = 1`.
            syntax_node* node = expression();
            expect(token::close_round, "expected closing ')' after group expression");
            return node;
        }
        case token::open_square: {
            take();
            syntax_node* node = make(syntax::array, begins);
            items(*node, token::close_square, "expected closing ']' after array literal");
            return node;
        }
        case token::open_brace: return record_literal();
        default: fail(malformed);
        }
    }

    syntax_node* record_literal()
    {
        syntax_node* node = make(syntax::record, take().begins);
        while (!accept(token::close_brace)) {
            if (sees(token::end))
                fail("expected closing '}' after struct literal");
            entry(*node);
            accept(token::comma);
        }
        return node;
    }

    // Adds exactly two parts, key and value, so the parts of a record alternate.
    void entry(syntax_node& node)
    {
        // Copied first, because accept() drops the token that it takes.
        const lexeme first = next_;
        if (accept(token::name)) {
            add(node, make_name(syntax::literal, first));
            // `{x}` is short for `{x: x}`, where the value is looked up like any other variable.
            add(node, accept(token::colon) ? expression() : variable(first));
            return;
        }
        if (accept(token::literal)) {
            syntax_node* name = make(syntax::literal, first.begins);
            name->content = first.content;
            add(node, name);
        } else if (accept(token::open_square)) {
            add(node, expression());
            expect(token::close_square, "expected closing ']' after computed struct key");
        } else {
            fail("expected identifier or value as struct key");
        }
        expect(token::colon, "expected ':' between key and value of struct literal");
        add(node, expression());
    }

    lexer lexer_;
    const dialect& language_;
    std::shared_ptr<syntax_tree> tree_;
    lexeme next_;
    script_place ended_;               // where the last token taken ends
    std::vector<named_local> locals_;  // in sight, the innermost last
    std::vector<std::size_t> blocks_;  // where each open block's locals begin
    std::size_t function_start_ = 0;
    std::unordered_map<std::string_view, std::vector<std::size_t>> places_;  // in locals_, by name
    int local_writes_ = 0;
    int levels_ = 0;
};

}

// The parser lives only for this call; the tree is shared and read-only from here on.
std::shared_ptr<const syntax_tree> script_parse(std::string_view text, const dialect& language)
{
    return parser(text, language).file();
}

/*
 * Enciphers and deciphers 256-bit blocks with tables worked out at compile time. The constructor
 * expands the key into two schedules; Encrypt and Decrypt each hand theirs to the same Transform
 * code, made for one Direction or the other. Each round builds a new state from substituted and
 * shifted bytes, mixed in all rounds but the last, and XORs the round's key into it. After
 * construction the schedules don't change, so several threads can share an object.
 */
#include "foundation/io/codecs/Rijndael256.h"

#include "foundation/io/codecs/Padding.h"

#include <bit>
#include <cstring>

// A column of the state is a little-endian word: row 0 is its lowest byte.
static_assert(std::endian::native == std::endian::little);

namespace game {
namespace {

constexpr size_t columns = Rijndael256::columns;
constexpr size_t rounds = Rijndael256::rounds;

using Box = std::array<uint8_t, 256>;
using State = std::array<uint32_t, columns>;

// In the field of 256 elements.
constexpr uint8_t Multiply(uint8_t a, uint8_t b) {
    // Adds up `a` times the powers of two in `b`, where adding is XOR. A bit shifted out at the
    // top is folded back with 0x1B: 0x80 times 2 gives 0x1B.
    uint8_t product = 0;
    for (; b != 0; b >>= 1) {
        if (b & 1) product ^= a;
        a = static_cast<uint8_t>(a << 1 ^ (a & 0x80 ? 0x1B : 0));
    }
    return product;
}

// Each byte's reciprocal, then an affine map. Powers of 3 pass through all of the field, those of 0xF6 are their
// reciprocals.
constexpr Box MakeBox() {
    // Zero has no reciprocal, so its entry is set by hand; the loop never reaches it and ends
    // after the 255 other bytes.
    Box box{0x63};
    uint8_t x = 1;
    uint8_t r = 1;
    do {
        box[x] = r ^ std::rotl(r, 1) ^ std::rotl(r, 2) ^ std::rotl(r, 3) ^ std::rotl(r, 4) ^ 0x63;
        x = Multiply(x, 3);
        r = Multiply(r, 0xF6);
    } while (x != 1);
    return box;
}

constexpr Box Inverted(const Box& box) {
    Box inverse{};
    for (size_t x = 0; x < box.size(); ++x) inverse[box[x]] = static_cast<uint8_t>(x);
    return inverse;
}

// Enciphering and deciphering take the same steps with other constants.
struct Direction {
    constexpr Direction(const Box& substitution, std::array<uint8_t, 4> mix, std::array<size_t, 4> rowShifts)
        : box(substitution), shifts(rowShifts) {
        for (size_t x = 0; x < box.size(); ++x) {
            // Going forward, the box gives 0x63 for byte 0. Times 2, 1, 1 and 3 that is C6, 63, 63
            // and A5, stored as 0xA56363C6.
            for (int row = 0; row < 4; ++row) mixed[x] |= uint32_t(Multiply(box[x], mix[row])) << 8 * row;
        }
    }

    Box box;
    std::array<size_t, 4> shifts;
    std::array<uint32_t, 256> mixed{};  // what a byte of row 0 adds to its column, substituted and mixed
};

constexpr Direction forward(MakeBox(), {2, 1, 1, 3}, {0, 1, 3, 4});
// For each row the two shifts add up to 0 or 8 columns, so one direction undoes the other.
constexpr Direction backward(Inverted(forward.box), {14, 9, 13, 11}, {0, columns - 1, columns - 3, columns - 4});

// The sum of what `entry` gives for the byte of each row, moved to that row.
template <class Entry>
uint32_t OverRows(Entry entry) {
    return entry(0) ^ std::rotl<uint32_t>(entry(1), 8) ^ std::rotl<uint32_t>(entry(2), 16) ^
           std::rotl<uint32_t>(entry(3), 24);
}

uint8_t RowOf(uint32_t column, int row) {
    return static_cast<uint8_t>(column >> 8 * row);
}

uint32_t Substituted(uint32_t column) {
    return OverRows([&](int row) { return forward.box[RowOf(column, row)]; });
}

// backward.mixed substitutes before it mixes; going through the forward box first cancels that and
// leaves the mixing alone.
uint32_t Unmixed(uint32_t column) {
    return OverRows([&](int row) { return backward.mixed[forward.box[RowOf(column, row)]]; });
}

template <const Direction& direction, class Table>
State Round(const State& state, const Table& table, const uint32_t* key) {
    State next;
#pragma unroll 8
    for (size_t c = 0; c < columns; ++c) {
        next[c] =
            key[c] ^ OverRows([&](int row) { return table[RowOf(state[(c + direction.shifts[row]) % columns], row)]; });
    }
    return next;
}

template <const Direction& direction>
void Transform(std::span<std::byte> blocks, const Rijndael256::RoundKeys& keys) {
    RequireWholeBlocks(blocks, sizeof(State));
    for (size_t offset = 0; offset < blocks.size(); offset += sizeof(State)) {
        State state;
        std::memcpy(state.data(), &blocks[offset], sizeof state);
        for (size_t c = 0; c < columns; ++c) state[c] ^= keys[c];
        for (size_t round = 1; round < rounds; ++round) {
            state = Round<direction>(state, direction.mixed, &keys[round * columns]);
        }
        // The last round takes the plain box, so it substitutes and shifts but doesn't mix.
        state = Round<direction>(state, direction.box, &keys[rounds * columns]);
        std::memcpy(&blocks[offset], state.data(), sizeof state);
    }
}

}  // namespace

Rijndael256::Rijndael256(engine::ByteSpan key) {
    if (key.size() != 16 && key.size() != 24 && key.size() != 32) {
        throw CipherError("A Rijndael key has 16, 24 or 32 bytes.");
    }
    std::memcpy(_forward.data(), key.data(), key.size());

    const size_t keyWords = key.size() / 4;
    uint8_t roundConstant = 1;
    for (size_t i = keyWords; i < _forward.size(); ++i) {
        uint32_t word = _forward[i - 1];
        if (i % keyWords == 0) {
            // The rotation brings row 1 down to row 0, and the constant touches row 0 only.
            word = Substituted(std::rotr(word, 8)) ^ roundConstant;
            roundConstant = Multiply(roundConstant, 2);
        } else if (keyWords > 6 && i % keyWords == 4) {
            word = Substituted(word);
        }
        _forward[i] = _forward[i - keyWords] ^ word;
    }

    // The round keys in reverse order. Deciphering adds its keys after the mixing, so the inner
    // ones must be mixed likewise; the first and last meet no mixing. Words 8 to 15 here come from
    // words 104 to 111.
    for (size_t i = 0; i < _backward.size(); ++i) {
        const size_t round = i / columns;
        const uint32_t word = _forward[(rounds - round) * columns + i % columns];
        _backward[i] = round == 0 || round == rounds ? word : Unmixed(word);
    }
}

void Rijndael256::Encrypt(std::span<std::byte> blocks) const {
    Transform<forward>(blocks, _forward);
}

void Rijndael256::Decrypt(std::span<std::byte> blocks) const {
    Transform<backward>(blocks, _backward);
}

}  // namespace game

#include "engine/script/machine/translation/Mends.h"

#include "engine/script/machine/Inside.h"

#include <algorithm>
#include <charconv>
#include <cstring>
#include <span>
#include <utility>

// The script engine is a package, whose functions can be stood before: where one of its files calls a function of
// another that ENGINE_LIBRARIES names, the linker leads it to `__wrap_` and the name, and `__real_` and the name is the
// function itself.
namespace engine::script {

using namespace AngelScript;

namespace {

// The beginnings of the engine's own structures, up to the last member that is used here.
template <class T>
struct ArrayInside {
    std::span<T> All() const { return {items, count}; }

    T* items;
    asUINT count, room;
    void* firstItems[2];
};

struct TypeInside {
    int token;
    void* info;
    bool isReference : 1, isReadOnly : 1, isHandle : 1;
};

struct VariableInside {
    void* name[3];
    TypeInside type;
    int place;
};

// Code, and what it leaves on the stack.
struct ExpressionInside {
    ArrayInside<int> lines, sections;
    int deepestStack;
    void* instructions[3];
    asIScriptEngine* engine;
    TypeInside type;
    bool isAssignable : 1, isTemporary : 1, isConstant : 1, isVariable : 1;
    short place;
};

struct FunctionInside {
    struct Event {
        asUINT position;
        int variable, kind;
    };
    static constexpr int declaration = 4;
    struct Try {
        asUINT begin, end;
    };
    struct Code {
        ArrayInside<asDWORD> instructions;
        asUINT variablesSize;
        ArrayInside<void*> types;
        ArrayInside<int> variables;
        asUINT variablesOnHeap;
        ArrayInside<Event> events;
        ArrayInside<Try> tries;
    };
    void* signature[40];
    Code* code;
};

void* compiler = nullptr;            // the one that is at work
std::optional<int> handleReference;  // the place of the variable that it looked up last, if it is one
// An argument's, when that is made ready. Others than the compiler make types too.
constinit thread_local const TypeInside* wantedType = nullptr;

}  // namespace

#define MAKE_STRING "_ZN9asCStringC1EPKcm"
#define GET_TOKEN "_ZNK11AngelScript12asCTokenizer8GetTokenEPKcmPmPNS_13asETokenClassE"
#define MAKE_COMPILER "_ZN11AngelScript11asCCompilerC1EPNS_15asCScriptEngineE"
#define GET_VARIABLE "_ZN11AngelScript16asCVariableScope11GetVariableEPKc"
#define MAKE_READ_ONLY "_ZN11AngelScript11asCDataType12MakeReadOnlyEb"
#define INSTRUCT "_ZN11AngelScript11asCByteCode5InstrENS_10asEBCInstrE"
#define INSTRUCT_WITH_PLACE "_ZN11AngelScript11asCByteCode9InstrWORDENS_10asEBCInstrEt"
#define INSTRUCT_WITH_NUMBER "_ZN11AngelScript11asCByteCode13InstrSHORT_QWENS_10asEBCInstrEsm"
#define READ_FRACTION "_ZN11AngelScript18asStringScanDoubleEPKcPm"
#define BEGIN_TRY "_ZN11AngelScript11asCByteCode8TryBlockEs"
#define LIST_EVENTS "_ZN11AngelScript11asCByteCode25ExtractObjectVariableInfoEPNS_17asCScriptFunctionE"
#define TRANSLATE_CODE "_ZN11AngelScript17asCScriptFunction10JITCompileEv"
extern "C" {

// These two tell what the compiler is at: they are called for most words that it comes to, and before each body.
void MakeString(void* self, const char* text, size_t length) asm("__real_" MAKE_STRING);
decltype(MakeString) PassMakeString asm("__wrap_" MAKE_STRING);
void PassMakeString(void* self, const char* text, size_t length) {
    if (onTextReached) onTextReached(text);
    MakeString(self, text, length);
}

int GetToken(void* self, const char* text, size_t length, size_t* token, asETokenClass* kind) asm("__real_" GET_TOKEN);
decltype(GetToken) PassGetToken asm("__wrap_" GET_TOKEN);
int PassGetToken(void* self, const char* text, size_t length, size_t* token, asETokenClass* kind) {
    if (onTextReached) onTextReached(text);
    return GetToken(self, text, length, token, kind);
}

void MakeCompiler(void* self, asIScriptEngine* engine) asm("__real_" MAKE_COMPILER);
decltype(MakeCompiler) PassMakeCompiler asm("__wrap_" MAKE_COMPILER);
void PassMakeCompiler(void* self, asIScriptEngine* engine) {
    compiler = self;
    MakeCompiler(self, engine);
}

VariableInside* GetVariable(void* scope, const char* name) asm("__real_" GET_VARIABLE);
decltype(GetVariable) PassGetVariable asm("__wrap_" GET_VARIABLE);
VariableInside* PassGetVariable(void* scope, const char* name) {
    VariableInside* const variable = GetVariable(scope, name);
    handleReference.reset();
    if (variable && variable->type.isReference && variable->type.isHandle) handleReference = variable->place;
    return variable;
}

int MakeReadOnly(TypeInside* type, bool isSo) asm("__real_" MAKE_READ_ONLY);
decltype(MakeReadOnly) PassMakeReadOnly asm("__wrap_" MAKE_READ_ONLY);
int PassMakeReadOnly(TypeInside* type, bool isSo) {
    wantedType = type;
    return MakeReadOnly(type, isSo);
}

int Instruct(ExpressionInside* expression, asEBCInstr instruction) asm("__real_" INSTRUCT);
decltype(Instruct) PassInstruct asm("__wrap_" INSTRUCT);
int PassInstruct(ExpressionInside* expression, asEBCInstr instruction) {
    // The handle that was read through its reference lies elsewhere, like that of a member.
    if (instruction == asBC_RDSPtr && leftOut != Mend::HandleReference) {
        const std::optional<int> place = std::exchange(handleReference, {});
        if (place && expression->isVariable && expression->place == *place) expression->isVariable = false;
    }
    // `?:` leaves there the place of its condition, which is no handle's.
    if (instruction == asBC_ChkRefS && leftOut != Mend::ChosenHandle) {
        if (!expression->isVariable && !expression->isTemporary) expression->place = 0;
    }
    return Instruct(expression, instruction);
}

int InstructWithPlace(ExpressionInside* expression, asEBCInstr instruction,
                      asWORD place) asm("__real_" INSTRUCT_WITH_PLACE);
decltype(InstructWithPlace) PassInstructWithPlace asm("__wrap_" INSTRUCT_WITH_PLACE);
asUINT Convert(void* compiler, ExpressionInside* expression, const TypeInside& type, void* node, int implicitly,
               bool makesCode, bool makesObjects) asm(  //
    "_ZN11AngelScript11asCCompiler18ImplicitConversionEPNS_14asCExprContextERKNS_11asCDataTypeEPNS_13asCScriptNodeENS_"
    "13EImplicitConvEbb");
int PassInstructWithPlace(ExpressionInside* expression, asEBCInstr instruction, asWORD place) {
    if (instruction != asBC_PSF) return InstructWithPlace(expression, instruction, place);
    const TypeInside& type = expression->type;
    if (expression->isVariable && asWORD(expression->place) == place) {
        // The left side of an operator. From here on the place of its handle lies on the stack, not the object's.
        if (type.isHandle && leftOut != Mend::CastOperand) expression->type.isReference = true;
    } else if (!type.isHandle && type.info != wantedType->info && leftOut != Mend::HandleArgument) {
        // An argument that is about to be copied, as if it were one already, to the new handle at this place.
        Convert(compiler, expression, TypeInside(*wantedType), nullptr, 0, true, true);
    }
    return InstructWithPlace(expression, instruction, place);
}

// So code never holds the one number that can't be saved.
int InstructWithNumber(void* code, asEBCInstr instruction, short variable,
                       asQWORD number) asm("__real_" INSTRUCT_WITH_NUMBER);
int InstructWithVariable(void* code, asEBCInstr instruction,
                         short variable) asm("_ZN11AngelScript11asCByteCode10InstrSHORTENS_10asEBCInstrEs");
decltype(InstructWithNumber) PassInstructWithNumber asm("__wrap_" INSTRUCT_WITH_NUMBER);
int PassInstructWithNumber(void* code, asEBCInstr instruction, short variable, asQWORD number) {
    const bool canBeSaved = number != asQWORD(1) << 63 || leftOut == Mend::LowestNumber;
    if (canBeSaved) return InstructWithNumber(code, instruction, variable, number);
    InstructWithNumber(code, instruction, variable, ~number);
    return InstructWithVariable(code, asBC_BNOT64, variable);
}

// Its own adds up tenths, hundredths and so on. It knows what to make of a number that is too large.
double ReadFraction(const char* text, size_t* length) asm("__real_" READ_FRACTION);
decltype(ReadFraction) PassReadFraction asm("__wrap_" READ_FRACTION);
double PassReadFraction(const char* text, size_t* length) {
    const double sum = ReadFraction(text, length);
    double number = 0;
    const bool isRead = std::from_chars(text, text + std::strlen(text), number).ec == std::errc();
    return isRead && leftOut != Mend::Fraction ? number : sum;
}

// A `catch` begins with an entry for translated code, which may change the registers. The engine makes such entries
// only when asked, and then in other places too.
void BeginTry(ExpressionInside* code, short label) asm("__real_" BEGIN_TRY);
decltype(BeginTry) PassBeginTry asm("__wrap_" BEGIN_TRY);
void PassBeginTry(ExpressionInside* code, short label) {
    code->engine->SetEngineProperty(asEP_INCLUDE_JIT_INSTRUCTIONS, true);
    BeginTry(code, label);
}

// The last step of each function. A `catch` ends what its `try` has declared. It goes by the first declaration in this
// list that used a variable's place, so of those that shared it the last must come first, and behind all else.
void ListEvents(ExpressionInside* code, FunctionInside* function) asm("__real_" LIST_EVENTS);
decltype(ListEvents) PassListEvents asm("__wrap_" LIST_EVENTS);
void PassListEvents(ExpressionInside* code, FunctionInside* function) {
    code->engine->SetEngineProperty(asEP_INCLUDE_JIT_INSTRUCTIONS, false);
    ListEvents(code, function);
    if (leftOut == Mend::TryVariables) return;
    const auto isOther = [](const FunctionInside::Event& event) { return event.kind != FunctionInside::declaration; };
    std::ranges::reverse(std::ranges::stable_partition(function->code->events.All(), isOther));
}

// It would complain of functions without entries.
void TranslateCode(FunctionInside* function) asm("__real_" TRANSLATE_CODE);
decltype(TranslateCode) PassTranslateCode asm("__wrap_" TRANSLATE_CODE);
void PassTranslateCode(FunctionInside* function) {
    if (function->code && function->code->tries.count > 0) TranslateCode(function);
}
}

namespace {

void ClearStack(asSVMRegisters* registers, asPWORD code) {
    registers->stackPointer =
        registers->stackFramePointer - reinterpret_cast<const FunctionInside::Code*>(code)->variablesSize;
    registers->programPointer += asBCTypeSize[asBCInfo[asBC_JitEntry].type];
}

class CatchEntries final : public asIJITCompiler {
public:
    int CompileFunction(asIScriptFunction* function, asJITFunction* entry) override {
        const FunctionInside::Code& code = *reinterpret_cast<FunctionInside*>(function)->code;
        for (const auto& [begin, end] : code.tries.All()) {
            asDWORD* const instruction = code.instructions.items + end;
            const auto argument = reinterpret_cast<asPWORD>(&code);
            if (asBYTE(*instruction) == asBC_JitEntry) std::memcpy(instruction + 1, &argument, sizeof argument);
        }
        *entry = ClearStack;
        return asSUCCESS;
    }
    void ReleaseJITFunction(asJITFunction) override {}
};

}  // namespace

void MendCatches(asIScriptEngine& engine) {
    static CatchEntries& entries = *new CatchEntries;  // an engine may end after all that is static
    if (leftOut != Mend::TryStack) engine.SetJITCompiler(&entries);
}

}  // namespace engine::script

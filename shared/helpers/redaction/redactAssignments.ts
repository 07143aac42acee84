import { redactFlags } from "./redactFlags.ts"
import { isSecretKey, PHRASE_WORDS } from "./secretNames.ts"
import { isSecretValue } from "./secretValues.ts"

const NAME_START = [
  // Behind an escape, whose letters are no part of the name: "\ntoken=", "%26token%3D".
  String.raw`(?<=\\(?:[nrt]|u[\da-f]{4})|%[\da-f]{2})`,
  String.raw`(?<![\w.-]|\\(?=[nrt]|u[\da-f]{4})|%(?=[\da-f]{2}))`
].join("|")

/** The end of a path is no name: "/etc/passwd: not found". */
const NOT_A_PATH = String.raw`(?:(?<!\w[\\/])|(?=[\w.-]{1,128}=))`

const NAME = String.raw`(?:(?:${PHRASE_WORDS.join("|")}) (?!is\b)){0,2}[\w.][\w.-]*`

/** What may stand between a name and its operator: `"token":`, `user[token]=`, `**Token**:`, "token is:". */
const NAME_END = String.raw`(?:\\{0,7}["'\`]|\]|\*|%5D){0,4}[?!]?(?: is)?[ \t]*`

const OPERATOR = [
  // A declared type in between: `const token: string = `.
  String.raw`:[ \t]*(?:any|bytes|str|string|Optional\[str\])(?:[ \t]*\|[ \t]*(?:None|null|undefined))?[ \t]*=(?!=)`,
  String.raw`[:?+|&]{0,2}={1,3}>?`,
  String.raw`:(?!:|\/\/)`,
  String.raw`%3[ad]|\\u003[ad]`
].join("|")

/** What may stand between an operator and the value. */
const VALUE_LEAD = [
  // A quote that closes a message ends it: `log("token:", token)`.
  String.raw`(?!["'\`][,)\]};])[ \t]*`,
  // A declared type is no value: "tokens: ReadonlyArray<Token>".
  String.raw`(?!(?-i:[A-Z])[A-Za-z.]{3,}(?:<[A-Za-z]|\[\]))`,
  // A block of YAML.
  String.raw`(?:[|>][-+]?[ \t]*\r?\n[ \t]*)?`,
  // The end of bold type: "**Token:** abc".
  String.raw`(?:\*\*[ \t]*)?`,
  // A call around the text of the secret: `Buffer.from("abc")`.
  String.raw`(?:(?:await |new |yield\* ){0,2}[A-Za-z_][\w.]{0,63}\((?=["'\`]))?`,
  // Prefixed strings of programming languages, and the doubled quotes of CSV.
  String.raw`(?:(?:[bfru]{1,2}|@|L)(?=["']))?(?:"(?="[^"\s,}\]]))?`
].join("")

/** Taken away with the name only where a quote closes the name: not in `-H "X-Api-Key: abc"`. */
const NAME_QUOTE = String.raw`(?:\\{0,7}["'](?=[\w. -]{1,128}\\{0,7}["']))?`

const ASSIGNMENT_NAME = new RegExp(
  `(?:${NAME_START})${NOT_A_PATH}${NAME_QUOTE}(${NAME})${NAME_END}(?:${OPERATOR})${VALUE_LEAD}`,
  "gi"
)

/** Names, operators and values in configuration, code, headers, queries and JSON. */
export function redactAssignments(text: string): string {
  return redactFlags(text, ASSIGNMENT_NAME, {
    isSuspect: ([, name = ""]) => isSecretKey(name),
    replace: ([, name = ""], value) => isSecretValue(name, value) && `[REDACTED:${name}]`
  })
}

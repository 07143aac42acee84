import { isCountLabel, keyWords } from "./secretNames.ts"

/** Stands in for a secret. */
export const REDACTED = "[REDACTED]"

/** What logs, code and forms say about a secret instead of saying it. */
const STATES = `
  absent accepted added authorized available checked cleared created deleted denied disabled empty
  enabled error expired failed found granted hidden include incorrect invalid loaded loading
  masked mismatch missing omit omitted present provided received redacted refreshed rejected
  removed required requires restricted revoked same-origin saved set skipped stored unauthorized
  unchanged unexpected unknown unset updated valid verified
`
const LITERALS_AND_TYPES = `
  amd64 any arm64 array async await basic bearer bool boolean buffer bytes char digest false
  function int integer nan negotiate new nil no none null number object off ok on return str
  string text true typeof uint8array undefined varchar void yes yield
`
const PROSE = `
  a all an and are as at be but by can cannot could for from has have if in is it its must not of
  or please should that the this to was were when will with would you your
`

const NOT_A_SECRET_VALUE = new RegExp(
  `^(?:${[
    `${STATES} ${LITERALS_AND_TYPES} ${PROSE}`.trim().replace(/\s+/g, "|"),
    // Our own markers, alone or after the scheme of an authorization.
    String.raw`(?:(?:basic|bearer) )?\[REDACTED(?::[^\]]*)?\]`,
    // Masks, dots, dashes and empty brackets.
    String.raw`[\p{P}\p{S}\s]*|x{3,}`,
    String.raw`-?[01]`,
    String.raw`<[^<>]*>?|\[(?:Array|Circular|Class|Function|Getter|Object)\b[^\]]*\]?`
  ].join("|")})$`,
  "iu"
)

/** A longer value is taken for a secret without a look. */
const LONGEST_HARMLESS_VALUE = 256

/** Whether a value given under a secret name is a secret, and not a count, a mask or a reference. */
export function isSecretValue(name: string, value: string): boolean {
  const bare = withoutQuotes(value)
  if (bare.length > LONGEST_HARMLESS_VALUE) return true
  return !(
    NOT_A_SECRET_VALUE.test(bare) ||
    isReference(bare, keyWords(name)) ||
    bare.toLowerCase() === name.slice(name.lastIndexOf(".") + 1).toLowerCase() ||
    (isCountLabel(name) && isCount(bare))
  )
}

/** "1200", "12.5k" and records of such numbers: "{ input: 1200, output: 80 }". */
function isCount(bare: string): boolean {
  const withoutKeys = bare.replace(/\w+\\*["']?\s?[:=]/g, "")
  return /^[\s\d.,_%[\]{}]*\d[\s\d.,_%[\]{}]*[km]?$/i.test(withoutKeys)
}

const REFERENCES = [
  // Variables of shells, templates and build files.
  /^\$[A-Z_][A-Z\d_]*$|^\$\{[\w.-]+\}?$|^\$\(|^[$#]?\{{1,2}[\s\w.-]+\}{1,2}$|^%\w+%$/,
  // Addresses inside secret stores.
  /^!(?:GetAtt|ImportValue|Ref|Sub|env|include|reference|secret|vault)$|^(?:arn|env|file|op|secretsmanager|vault):\S*$/,
  // Paths, which start at a known place or end in a known kind of file.
  /^(?:~|\.{1,2}|[A-Za-z]:)[\\/]/,
  /^\/(?:app|data|dev|etc|home|Library|mnt|opt|private|proc|root|run|srv|tmp|Users|usr|var|Volumes|workspace)\//,
  /^[\w.\\/-]+\.(?:cfg|conf|crt|env|ini|jsx?|json|key|md|pem|pub|py|toml|tsx?|txt|ya?ml)$/,
  // Code that reads or makes the secret.
  /^(?:env|import\.meta|os\.environ|process\.env|secrets)[.[]/,
  /^[A-Za-z_.]+\(\)?$|^[A-Za-z_]+\.[A-Za-z_.]+\(\d*\)?$/
]

/** A variable, member or constant: "$dbPassword", "session.accessToken", "TOKEN". */
const NAMED_PLACE = /^(?:[$@][A-Za-z_]\w*|[A-Za-z_]\w*(?:(?:\??\.|::|->)\w+)+|[A-Z]+(?:_[A-Z]+)*)$/

/** Whether a value only says where the secret is to be found. */
function isReference(bare: string, nameWords: readonly string[]): boolean {
  return (
    REFERENCES.some((shape) => shape.test(bare)) ||
    (NAMED_PLACE.test(bare) && keyWords(bare).at(-1) === nameWords.at(-1))
  )
}

function withoutQuotes(value: string): string {
  let start = 0
  let end = value.length
  while (start < end && isQuoting(value.charAt(start))) start++
  while (end > start && isQuoting(value.charAt(end - 1))) end--
  return value.slice(start, end)
}

function isQuoting(character: string): boolean {
  return character === '"' || character === "'" || character === "\\"
}

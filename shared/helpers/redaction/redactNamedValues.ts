import { quoted, redactFlags } from "./redactFlags.ts"
import { isSecretKey } from "./secretNames.ts"
import { isSecretValue, REDACTED } from "./secretValues.ts"

/**
 * A name followed by its value, but not as an assignment. Groups: the text in front, the name, the
 * text between. The value starts where the match ends.
 */
const NAME_THEN_VALUE: readonly RegExp[] = [
  // {"name": "API_KEY", "value": "abc"}, also in YAML and attributes.
  /(\b(?:header|key|name|variable)\\*["']?\s*[:=]\s*\\*["']?)([\w.:-]{1,128})(\\*["']?,?\s*\\*["']?value\\*["']?\s*[:=]\s*)/gi,
  // ["x-api-key", "abc"]
  /(\[\s*\\*["'])(authorization|(?:set-)?cookie|\w+(?:-\w+)+)(\\*["']\s*,\s*)(?=\\*["'])/gi,
  // setItem("token", "abc")
  /(\b(?:append|put|set|set\w*env\w*|set\w*header|set\w*item|set\w*property)\(\s*\\*["'])([\w.:-]{1,128})(\\*["']\s*,\s*)/gi,
  // npm config set //registry.example.com/:_authToken abc, setx API_KEY abc
  /(\b(?:config(?:ure)?\s+set|ENV|git\s+config|set\s+-\w+|setenv|setx|user-secrets\s+set)\s+(?:--?\w+\s+){0,8}["']?)([\w.:/@-]{1,256})(["']?[ \t]+)/g
]

/** `<password>abc</password>`, and the key and string elements of property lists. */
const ELEMENT = /(<key>\s*|<)([\w.:-]{1,128})(\s*<\/key>\s*<string>|(?:\s[^<>]*)?>)([^<>]+)(?=<\/)/g

/** Values that a document or a call puts behind their names without an assignment. */
export function redactNamedValues(text: string): string {
  const withoutElements = text.replace(
    ELEMENT,
    (element, front: string, name: string, between: string, value: string) =>
      isSecretKey(name) && isSecretValue(name, value) ? front + name + between + REDACTED : element
  )
  return NAME_THEN_VALUE.reduce(
    (scrubbed, rule) =>
      redactFlags(scrubbed, rule, {
        isSuspect: ({ 2: name = "" }) => isSecretKey(name),
        replace: ({ 0: nameAndGap, 2: name = "" }, value) =>
          isSecretValue(name, value) && nameAndGap + quoted(value)
      }),
    withoutElements
  )
}

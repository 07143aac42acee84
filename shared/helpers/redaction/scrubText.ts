import { redactAssignments } from "./redactAssignments.ts"
import { redactCommandFlags } from "./redactCommandFlags.ts"
import { redactCommands } from "./redactCommands.ts"
import { redactNamedValues } from "./redactNamedValues.ts"
import { redactPrivateKeys } from "./redactPrivateKeys.ts"
import { REDACTED } from "./secretValues.ts"
import { TOKEN_SHAPES } from "./tokenShapes.ts"

const ESCAPE = "\u001b"
const BELL = "\u0007"

const ANSI_CODE = new RegExp(
  [
    // Colours and cursor moves; titles and links; everything else.
    String.raw`${ESCAPE}\[[0-?]*[ -/]*[@-~]`,
    String.raw`${ESCAPE}\][^${BELL}${ESCAPE}\r\n]*(?:${BELL}|${ESCAPE}\\)`,
    String.raw`${ESCAPE}[ -/]*[0-~]`,
    // Colours in JSON.
    String.raw`\\u001b\[[\d;]*m`
  ].join("|"),
  "gi"
)

const SECRET_HEADER = /(authorization|set-cookie|cookie)(\s*:\s*)[^\r\n]+/gi

const AUTHENTICATION_SCHEME = /\b(bearer|basic)\s+[^\s"'\\]+/gi

/**
 * A user without a password is left alone in the addresses of SSH. The second form is for passwords
 * with "/", "?" or "#" in them, which are only told from a port by not being a number.
 */
const URL_CREDENTIALS =
  /(:\\?\/\\?\/)(?!git@|(?<=s(?:sh|ftp):\/\/)[^\s/:@]+@)(?:[^\s/?#"'`<>]+|[^\s/?#"'`<>:@[]*:(?!\d{1,5}(?!\w))[^\s"'`<>@]{1,256})@/g

/** Replaces credentials and other secrets in a text that is to leave the process. */
export function scrubText(text: string): string {
  const plain = redactPrivateKeys(text).replace(ANSI_CODE, "")
  const withoutCredentials = plain
    .replace(SECRET_HEADER, `$1$2${REDACTED}`)
    .replace(AUTHENTICATION_SCHEME, `$1 ${REDACTED}`)
    .replace(URL_CREDENTIALS, `$1${REDACTED}@`)
  const withoutArguments = redactCommandFlags(redactCommands(withoutCredentials))
  return redactAssignments(redactNamedValues(withoutArguments)).replace(TOKEN_SHAPES, REDACTED)
}

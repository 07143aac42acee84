import { quoted, redactFlags } from "./redactFlags.ts"
import { isSecretValue } from "./secretValues.ts"

/** Commands whose secret follows no flag of its own. The secret starts where the match ends. */
const COMMAND_RULES: readonly RegExp[] = [
  /(?<![\w-])-pass(?:in|out)?\s+pass:/g,
  /\b(?:cargo\s+login|ngrok\s+authtoken|ngrok\s+config\s+add-authtoken|vault\s+login)\s+(?!-)/g,
  /\bnet\s+user\s+[\w.-]{1,64}\s+(?![/*])/g,
  /\blogin\s+\S{1,128}\s+password\s+/g,
  /(?<=\s)(?:-U|--user)[ =]?["']?[\w\\.@-]{1,64}%/g,
  /\bConvertTo-SecureString\s+(?:-String\s+)?(?=["'])/gi,
  /\b(?:identified\s+(?:with\s+\S{1,64}\s+)?by|(?:passphrase|password)(?:\s+(?:is|to))?)\s+(?=["'])/gi,
  // Passwords piped into or given as the input of a command.
  /\b(?:echo|printf)\s+(?:-n\s+)?(?:["']%s["']\s+)?(?=[^\r\n|]{1,500}\|[^\r\n|]{0,200}(?:chpasswd|--password-stdin|sudo\s+(?:-\w+\s+)*-S|--with-token))/g,
  /(?:--password-stdin|--with-token|sudo\s+-S)[^\r\n<]{0,200}<<<\s*/g
]

/** Secrets in command lines that only the command itself gives away. */
export function redactCommands(text: string): string {
  return COMMAND_RULES.reduce(
    (scrubbed, rule) =>
      redactFlags(scrubbed, rule, {
        isSuspect: () => true,
        replace: ([command], value) => isSecretValue("password", value) && command + quoted(value)
      }),
    text
  )
}

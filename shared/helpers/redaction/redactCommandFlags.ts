import { quoted, redactFlags } from "./redactFlags.ts"
import { isSecretKey } from "./secretNames.ts"
import { isSecretValue } from "./secretValues.ts"

type FlagsOfCommands = Readonly<Record<string, readonly string[]>>

/** Flags that give a secret without saying so. */
const SECRET_FLAGS: FlagsOfCommands = {
  bcp: ["P"],
  curl: ["u", "user", "U", "proxy-user", "pass", "b"],
  http: ["a", "auth"],
  https: ["a", "auth"],
  ldapmodify: ["w"],
  ldapsearch: ["w"],
  lftp: ["u"],
  login: ["p"],
  mongo: ["p"],
  mongodump: ["p"],
  mongorestore: ["p"],
  mongosh: ["p"],
  "redis-cli": ["a"],
  security: ["w"],
  skopeo: ["creds", "src-creds", "dest-creds"],
  sqlcmd: ["P"],
  "ssh-keygen": ["N", "P"],
  sshpass: ["p"],
  twine: ["p"],
  unzip: ["P"],
  zip: ["P"]
}

/** The same for a secret written right behind the letter: `mysql -psecret`. */
const ATTACHED_SECRET_FLAGS: FlagsOfCommands = {
  "7z": ["p"],
  "7za": ["p"],
  curl: ["u"],
  mariadb: ["p"],
  "mariadb-dump": ["p"],
  mysql: ["p"],
  mysqladmin: ["p"],
  mysqldump: ["p"],
  mysqlimport: ["p"],
  sshpass: ["p"]
}

const ATTACHED_FLAG = /(?<=[\s"'])-([pu])(?=[^\s=:-])/g

/** A flag with what parts it from its value: `--token abc`, `--token=abc`, `"--token", "abc"`. */
const ARGV_FLAG = new RegExp(
  String.raw`(?<![\w-])(--?[A-Za-z][\w.-]*)` +
    String.raw`([=:][ \t]*|[ \t]+(?:\\\r?\n[ \t]*)?|\\{0,7}["'](?:,\s*|\s+(?=\\{0,7}["'])))`,
  "g"
)

/** An item of an argument list that is a flag. */
const FLAG = /^--?[A-Za-z][\w.-]*$/
const PASSWORD_FLAG = /^-p$/

/** Values of flags, in command lines and in printed argument lists. */
export function redactCommandFlags(text: string): string {
  const attachedTo = commandReader(text, ATTACHED_SECRET_FLAGS)
  const withoutAttached = redactFlags(text, ATTACHED_FLAG, {
    isSuspect: ({ 1: letter = "", index }) => attachedTo(index, letter),
    replace: ([flag], value) => flag + quoted(value)
  })
  const belongsTo = commandReader(withoutAttached, SECRET_FLAGS)
  return redactFlags(withoutAttached, ARGV_FLAG, {
    isSuspect: ({ 1: flag = "", index }) =>
      isSecretKey(flagName(flag)) || belongsTo(index, shortFlagName(flag)),
    replace: ([flagAndGap, flag = ""], value) =>
      !/^\\*["']?-/.test(value) &&
      isSecretValue(flagName(flag), value) &&
      flagAndGap + quoted(value)
  })
}

/** The name under which an item of an argument list is judged: that of the flag before it. */
export function flagValueName(items: readonly unknown[], index: number): string | undefined {
  const flag = items[index - 1]
  if (typeof flag !== "string" || !FLAG.test(flag)) return undefined
  if (!PASSWORD_FLAG.test(flag)) return flagName(flag)
  const command = new Set(items.slice(0, index - 1))
  return command.has("docker") && command.has("login") ? "password" : undefined
}

function flagName(flag: string): string {
  return flag.replace(/^-+/, "")
}

/** Letters may share one dash, and only the last of them takes the value: `curl -su me:secret`. */
function shortFlagName(flag: string): string {
  return /^-[A-Za-z]+$/.test(flag) ? flag.slice(-1) : flagName(flag)
}

/** How far behind its command a flag may stand. */
const LONGEST_COMMAND = 2000

/**
 * Tells whether a flag at some place belongs to one of the commands on the same command line. The
 * places must come from left to right: the text is read once, however many flags it has.
 */
function commandReader(
  text: string,
  flagsOfCommands: FlagsOfCommands
): (place: number, flag: string) => boolean {
  const names = Object.keys(flagsOfCommands).join("|")
  const commandsAndLineEnds = text.matchAll(
    new RegExp(
      String.raw`(?<![\w.-])(${names})(?:\.exe)?(?![\w.:@-])|(?<!\\\r?)\n|(?<!\\)\\n|&&| \| `,
      "g"
    )
  )
  const seenAt = new Map<string, number>()
  let next = commandsAndLineEnds.next()
  return (place, flag) => {
    for (; !next.done && next.value.index < place; next = commandsAndLineEnds.next()) {
      const command = next.value[1]
      if (command) seenAt.set(command, next.value.index)
      else seenAt.clear()
    }
    for (const [command, at] of seenAt) {
      if (place - at <= LONGEST_COMMAND && flagsOfCommands[command]?.includes(flag)) return true
    }
    return false
  }
}

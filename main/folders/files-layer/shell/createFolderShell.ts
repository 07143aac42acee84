import { Bash, type BashOptions, type CommandName, type IFileSystem, InMemoryFs } from "just-bash"
import { LOCAL_MOUNT_PATH } from "#shared/desktop/files-layer/MountedRoot.ts"
import { formatByteSize } from "#shared/helpers/values/formatByteSize.ts"
import {
  BYTE_COMMANDS,
  type ByteCommandName,
  createByteCommand
} from "./commands/createByteCommand.ts"
import { createCutCommand } from "./commands/createCutCommand.ts"
import { createDiffCommand } from "./commands/createDiffCommand.ts"
import { createGrepCommand, type GrepName } from "./commands/createGrepCommand.ts"
import { createLettersCommand } from "./commands/createLettersCommand.ts"
import { createLinkCommand } from "./commands/createLinkCommand.ts"
import { createNamedCommand } from "./commands/createNamedCommand.ts"
import { createOpenCommand } from "./commands/createOpenCommand.ts"
import { createRemoveCommand } from "./commands/createRemoveCommand.ts"
import { createRemoveFolderCommand } from "./commands/createRemoveFolderCommand.ts"
import { createSedCommand } from "./commands/createSedCommand.ts"
import { createTouchCommand } from "./commands/createTouchCommand.ts"
import { createTranslateCommand } from "./commands/createTranslateCommand.ts"
import { createTraps } from "./commands/createTraps.ts"
import { createTrashCommand } from "./commands/createTrashCommand.ts"
import { createXargsCommand } from "./commands/createXargsCommand.ts"
import { createFindCommand } from "./commands/find/createFindCommand.ts"
import { createListCommand } from "./commands/ls/createListCommand.ts"
import { createCopyCommand } from "./commands/transfers/createCopyCommand.ts"
import { createMoveCommand } from "./commands/transfers/createMoveCommand.ts"
import { endLoopsWhenStopped } from "./endLoopsWhenStopped.ts"
import { FOLDER_SHELL_LIMITS } from "./folderShellLimits.ts"
import { appendToStderr, type CommandResult } from "./output/CommandResult.ts"
import { RawBytes } from "./RawBytes.ts"
import { rewriteScript } from "./rewriteScript.ts"
import { createShellFiles } from "./ShellFiles.ts"
import { stopStuckRun } from "./stopStuckRun.ts"

/** The service's machine, from which the assistant works: "~" is a folder there, not the user's. */
const SERVER_HOME_PATH = "/home/user"

/** The emulator's own, which are named when a file is refused. */
const FILE_COMMANDS = [
  "awk",
  "cat",
  "chmod",
  "column",
  "comm",
  "du",
  "expand",
  "file",
  "fold",
  "head",
  "html-to-markdown",
  "join",
  "jq",
  "mkdir",
  "nl",
  "paste",
  "readlink",
  "rev",
  "rg",
  "sort",
  "split",
  "stat",
  "tac",
  "tail",
  "tee",
  "tree",
  "unexpand",
  "uniq",
  "wc",
  "xan",
  "yq"
] as const satisfies readonly CommandName[]

const GREP_NAMES = ["grep", "egrep", "fgrep"] as const satisfies readonly GrepName[]

/** Those for which we have an own one, in front of the emulator's or in place of it. */
const FOLDER_SHELL_CUSTOM_COMMANDS = [
  ...FILE_COMMANDS.map(createNamedCommand),
  ...GREP_NAMES.map(createGrepCommand),
  createCopyCommand(),
  createCutCommand(),
  createDiffCommand(),
  createFindCommand(),
  createLettersCommand(),
  createLinkCommand(),
  createListCommand(),
  createMoveCommand(),
  createOpenCommand(),
  createRemoveCommand(),
  createRemoveFolderCommand(),
  createSedCommand(),
  createTouchCommand(),
  createTranslateCommand(),
  createTrashCommand(),
  createXargsCommand()
]

const BYTE_COMMAND_NAMES = Object.keys(BYTE_COMMANDS) as readonly ByteCommandName[]

const FOLDER_SHELL_COMMANDS: readonly CommandName[] = [
  ...FILE_COMMANDS,
  ...BYTE_COMMAND_NAMES,
  ...GREP_NAMES,
  "diff",
  "ln",
  "rmdir",
  "sed",
  "tr",
  "alias",
  "basename",
  "bash",
  "clear",
  "date",
  "dirname",
  "echo",
  "env",
  "expr",
  "false",
  "help",
  "history",
  "hostname",
  "printenv",
  "printf",
  "pwd",
  "seq",
  "sh",
  "sleep",
  "time",
  "timeout",
  "true",
  "unalias",
  "which",
  "whoami"
]

const EXECUTION_LIMITS = {
  maxCommandCount: FOLDER_SHELL_LIMITS.maxCommands,
  maxOutputSize: FOLDER_SHELL_LIMITS.maxCommandOutputBytes,
  maxStringLength: FOLDER_SHELL_LIMITS.maxStringBytes,
  maxHeredocSize: FOLDER_SHELL_LIMITS.maxHeredocBytes,
  maxArchiveBytes: FOLDER_SHELL_LIMITS.maxArchiveBytes
} as const satisfies BashOptions["executionLimits"]

const MAX_FILE_SIZE = formatByteSize(FOLDER_SHELL_LIMITS.maxFileReadBytes)
const MAX_NAMED_FILES = 3

export interface FolderShell {
  /** What lies outside the user's folders, in memory. */
  readonly home: IFileSystem
  readonly run: (command: string, signal: AbortSignal) => Promise<CommandResult>
}

/** A shell for one call. The files are the call's own view of the user's folders, by whole mount paths. */
export function createFolderShell(fileSystem: IFileSystem, cwd: string): FolderShell {
  const home = new InMemoryFs({}, { maxTotalBytes: FOLDER_SHELL_LIMITS.maxHomeBytes })
  for (const folder of [SERVER_HOME_PATH, "/tmp", LOCAL_MOUNT_PATH]) {
    home.mkdirSync(folder, { recursive: true })
  }
  return {
    home,
    async run(command, signal) {
      const rawBytes = new RawBytes()
      const tooLarge = new Set<string>()
      const files = {
        ...createShellFiles({
          folders: fileSystem,
          home,
          rawBytes,
          onTooLarge: (path) => tooLarge.add(path)
        }),
        // The emulator puts its commands and devices there.
        mkdirSync: home.mkdirSync.bind(home),
        writeFileSync: home.writeFileSync.bind(home)
      }
      const traps = createTraps()
      const { result, isStuck } = await stopStuckRun(signal, async (runSignal) => {
        const bash = new Bash({
          fs: files,
          cwd,
          env: { HOME: SERVER_HOME_PATH },
          commands: [...FOLDER_SHELL_COMMANDS],
          customCommands: [
            ...FOLDER_SHELL_CUSTOM_COMMANDS,
            ...BYTE_COMMAND_NAMES.map((name) => createByteCommand(name, rawBytes)),
            traps.command
          ],
          defenseInDepth: true,
          executionLimits: EXECUTION_LIMITS
        })
        endLoopsWhenStopped(bash, runSignal)
        bash.registerTransformPlugin(rewriteScript)
        const options = { rawScript: true, signal: runSignal }
        const lineResult = await bash.exec(command, options)
        const exitLine = runSignal.aborted ? null : traps.takeExitLine(command, lineResult.exitCode)
        if (exitLine === null) return lineResult
        const { env } = lineResult
        const end = await bash.exec(exitLine, { ...options, env, cwd: env["PWD"] ?? cwd })
        return {
          stdout: lineResult.stdout + end.stdout,
          stderr: lineResult.stderr + end.stderr,
          exitCode: lineResult.exitCode
        }
      })
      const shown = {
        stdout: rawBytes.show(result.stdout),
        // The advice is for whoever configures the emulator.
        stderr: rawBytes.show(result.stderr).replace(/, increase executionLimits\.\w+/g, ""),
        exitCode: result.exitCode
      }
      return appendToStderr(shown, [
        ...(isStuck ? ["bash: stopped, because it took too long without a pause"] : []),
        ...[...tooLarge]
          .slice(0, MAX_NAMED_FILES)
          .map((path) => `bash: ${path}: too large to be read here (more than ${MAX_FILE_SIZE})`)
      ])
    }
  }
}

/*
 * Sets up an emulated bash for one call, over the user's folders and a home in memory. Each run
 * builds its own emulator, with custom commands that share that run's record of raw bytes and its
 * file access. The line runs under a signal that can end it early, followed by what its traps left
 * to do. Afterwards the output is made readable, and notes are added to stderr about limits, files
 * too large to read, and files in memory that will be gone.
 */
import { Bash, type BashOptions, type CommandName, type IFileSystem, InMemoryFs } from "just-bash"
import { posix } from "node:path"
import { LOCAL_MOUNT_PATH } from "#shared/desktop/files-layer/MountedRoot.ts"
import { formatByteSize } from "#shared/helpers/values/formatByteSize.ts"
import { FOLDER_SHELL_LIMITS } from "../limits/folderShellLimits.ts"
import type { LayerFileSystem } from "../pending/createCopyOnWriteLayer.ts"
import { createAwkCommand } from "./commands/awk/createAwkCommand.ts"
import {
  BYTE_COMMANDS,
  type ByteCommandName,
  createByteCommand
} from "./commands/createByteCommand.ts"
import { createCatCommand } from "./commands/createCatCommand.ts"
import { createCutCommand } from "./commands/createCutCommand.ts"
import { createDateCommand } from "./commands/createDateCommand.ts"
import { createDiffCommand } from "./commands/createDiffCommand.ts"
import { createFileCommand } from "./commands/createFileCommand.ts"
import type { GrepName } from "./commands/createGrepCommand.ts"
import { createLettersCommand } from "./commands/createLettersCommand.ts"
import { createLinkCommand } from "./commands/createLinkCommand.ts"
import { createNamedCommand } from "./commands/createNamedCommand.ts"
import { createOpenCommand } from "./commands/createOpenCommand.ts"
import { createPasteCommand } from "./commands/createPasteCommand.ts"
import { createRemoveCommand } from "./commands/createRemoveCommand.ts"
import { createRemoveFolderCommand } from "./commands/createRemoveFolderCommand.ts"
import { createSedCommand } from "./commands/createSedCommand.ts"
import { createSortCommand } from "./commands/createSortCommand.ts"
import { createTouchCommand } from "./commands/createTouchCommand.ts"
import { createTranslateCommand } from "./commands/createTranslateCommand.ts"
import { createTraps } from "./commands/createTraps.ts"
import { createTrashCommand } from "./commands/createTrashCommand.ts"
import { createXargsCommand } from "./commands/createXargsCommand.ts"
import { MISSING } from "./commands/describeFileError.ts"
import { createFindCommand } from "./commands/find/createFindCommand.ts"
import { createListCommand } from "./commands/ls/createListCommand.ts"
import { createCopyCommand } from "./commands/transfers/createCopyCommand.ts"
import { createMoveCommand } from "./commands/transfers/createMoveCommand.ts"
import { endLineAtLimit } from "./endLineAtLimit.ts"
import { endLoopsWhenStopped } from "./endLoopsWhenStopped.ts"
import { createCountCommand } from "./large-files/createCountCommand.ts"
import { createDigestCommand, isDigestName } from "./large-files/createDigestCommand.ts"
import { createEndCommand } from "./large-files/createEndCommand.ts"
import { createSearchCommand } from "./large-files/createSearchCommand.ts"
import { appendToStderr, type CommandResult } from "./output/CommandResult.ts"
import { RawBytes } from "./RawBytes.ts"
import { rewriteScript } from "./rewriteScript.ts"
import { createShellFiles } from "./ShellFiles.ts"
import { stopStuckRun } from "./stopStuckRun.ts"

/** The service's machine, from which the assistant works: "~" is a folder there, not the user's. */
const SERVER_HOME_PATH = "/home/user"

/** The emulator's own, which are named when a file is refused. */
const FILE_COMMANDS = [
  "chmod",
  "column",
  "comm",
  "du",
  "expand",
  "fold",
  "html-to-markdown",
  "join",
  "jq",
  "mkdir",
  "nl",
  "readlink",
  "rev",
  "rg",
  "split",
  "stat",
  "tac",
  "tee",
  "tree",
  "unexpand",
  "uniq",
  "xan",
  "yq"
] as const satisfies readonly CommandName[]

/**
 * Named here for the emulator's list, while `run` builds the commands themselves, because they
 * need that run's `readPart` and `rawBytes`. The byte commands below work the same way.
 */
const GREP_NAMES = ["grep", "egrep", "fgrep"] as const satisfies readonly GrepName[]

/** Those for which we have an own one, in front of the emulator's or in place of it. */
const FOLDER_SHELL_CUSTOM_COMMANDS = [
  ...FILE_COMMANDS.map(createNamedCommand),
  createAwkCommand(),
  createCatCommand(),
  createCopyCommand(),
  createCutCommand(),
  createDateCommand(),
  createDiffCommand(),
  createFindCommand(),
  createLettersCommand(),
  createLinkCommand(),
  createListCommand(),
  createMoveCommand(),
  createOpenCommand(),
  createPasteCommand(),
  createRemoveCommand(),
  createRemoveFolderCommand(),
  createSedCommand(),
  createSortCommand(),
  createTouchCommand(),
  createTranslateCommand(),
  createTrashCommand(),
  createXargsCommand()
]

const BYTE_COMMAND_NAMES = Object.keys(BYTE_COMMANDS) as readonly ByteCommandName[]

/**
 * The emulator's own commands that are switched on; a built-in one that is missing here can't be
 * called. `cp` and `mv` are left out because they exist only as custom commands.
 */
const FOLDER_SHELL_COMMANDS: readonly CommandName[] = [
  ...FILE_COMMANDS,
  ...BYTE_COMMAND_NAMES,
  ...GREP_NAMES,
  "diff",
  "file",
  "head",
  "ln",
  "paste",
  "rmdir",
  "sed",
  "tail",
  "tr",
  "alias",
  "awk",
  "basename",
  "bash",
  "cat",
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
  "sort",
  "time",
  "timeout",
  "true",
  "unalias",
  "wc",
  "which",
  "whoami"
]

/**
 * When one of these is reached, the emulator's message can advise raising it by name. `run` cuts
 * that advice from stderr.
 */
const EXECUTION_LIMITS = {
  maxCommandCount: FOLDER_SHELL_LIMITS.maxCommands,
  maxOutputSize: FOLDER_SHELL_LIMITS.maxCommandOutputBytes,
  maxStringLength: FOLDER_SHELL_LIMITS.maxStringBytes,
  maxHeredocSize: FOLDER_SHELL_LIMITS.maxHeredocBytes,
  maxArchiveBytes: FOLDER_SHELL_LIMITS.maxArchiveBytes,
  maxAwkIterations: FOLDER_SHELL_LIMITS.maxAwkRounds
} as const satisfies BashOptions["executionLimits"]

const MAX_FILE_SIZE = formatByteSize(FOLDER_SHELL_LIMITS.maxFileReadBytes)
/**
 * Holds for both kinds of notes: at most three files too large get a line each, and the lost files
 * share one line that names three and counts the rest.
 */
const MAX_NAMED_FILES = 3

export interface FolderShell {
  /** What lies outside the user's folders, in memory. */
  readonly home: IFileSystem
  /**
   * Notes for the assistant come at the end of the result's stderr.
   */
  readonly run: (command: string, signal: AbortSignal) => Promise<CommandResult>
}

/** A shell for one call. The files are the call's own view of the user's folders, by whole mount paths. */
export function createFolderShell(fileSystem: LayerFileSystem, cwd: string): FolderShell {
  // Made once per shell, not per run, so a caller can put files here before the command starts,
  // and look at what is left after it.
  const home = new InMemoryFs({}, { maxTotalBytes: FOLDER_SHELL_LIMITS.maxHomeBytes })
  for (const folder of [SERVER_HOME_PATH, "/tmp", LOCAL_MOUNT_PATH]) {
    home.mkdirSync(folder, { recursive: true })
  }
  return {
    home,
    async run(command, signal) {
      // What a run collects starts empty each time, so that notes of one run can't show up in
      // another.
      const rawBytes = new RawBytes()
      const tooLarge = new Set<string>()
      const files = {
        ...createShellFiles({
          folders: fileSystem,
          home,
          rawBytes,
          // A set, so a file that several commands tried to read is named once.
          onTooLarge: (path) => tooLarge.add(path)
        }),
        // The emulator puts its commands and devices there.
        mkdirSync: home.mkdirSync.bind(home),
        writeFileSync: home.writeFileSync.bind(home)
      }
      const traps = createTraps()
      // Declared out here because it is filled inside the run and needed after it.
      let before: ReadonlySet<string> = new Set()
      // Takes the caller's signal and gives out its own, which the run below listens to. `watch`
      // wraps each custom command, and `reasons` is read once the run is over.
      const atLimit = endLineAtLimit(signal)
      const { result, isStuck } = await stopStuckRun(atLimit.signal, async (runSignal) => {
        const bash = new Bash({
          fs: files,
          cwd,
          env: { HOME: SERVER_HOME_PATH },
          commands: [...FOLDER_SHELL_COMMANDS],
          customCommands: [
            ...FOLDER_SHELL_CUSTOM_COMMANDS,
            ...BYTE_COMMAND_NAMES.map((name) =>
              isDigestName(name)
                ? createDigestCommand(name, files.readPart, rawBytes)
                : createByteCommand(name, rawBytes)
            ),
            ...GREP_NAMES.map((name) => createSearchCommand(name, files.readPart, rawBytes)),
            createCountCommand(files.readPart),
            createFileCommand(files.readPart),
            createEndCommand("head", files.readPart),
            createEndCommand("tail", files.readPart),
            traps.command
          ].map(atLimit.watch),
          defenseInDepth: true,
          executionLimits: EXECUTION_LIMITS
        })
        // Must come after `new Bash`, which puts its commands and devices into `home`, and before
        // the line runs. Taken earlier, those would be reported as lost files. Files that the
        // caller put there beforehand are left out of the report too.
        before = new Set(home.getAllPaths())
        endLoopsWhenStopped(bash, runSignal)
        // Has to be registered before the first `exec`, or the line would run as it was written.
        bash.registerTransformPlugin(rewriteScript)
        return runWithTraps(bash, command, traps, { cwd, signal: runSignal })
      })
      const shown = {
        stdout: rawBytes.show(result.stdout),
        stderr: tellTooLarge(rawBytes.show(result.stderr), tooLarge)
          // The advice is for whoever configures the emulator.
          .replace(/, increase executionLimits\.\w+/g, "")
          .replace(/: command not available in browser .*/g, ": command not found"),
        exitCode: result.exitCode
      }
      // Looks only for new paths: a file that was there before and has been overwritten isn't
      // reported.
      const lost = await listFiles(home, before)
      return appendToStderr(shown, [
        ...(isStuck ? ["bash: stopped, because it took too long without a pause"] : []),
        ...atLimit.reasons,
        ...describeFiles(tooLarge, lost)
      ])
    }
  }
}

/** The line, and then what it has left to do at its end. */
async function runWithTraps(
  bash: Bash,
  command: string,
  traps: ReturnType<typeof createTraps>,
  { cwd, signal }: { readonly cwd: string; readonly signal: AbortSignal }
): Promise<CommandResult> {
  // `rawScript` keeps the emulator from stripping the blanks at the start of lines, which would
  // change the text of a heredoc.
  const options = { rawScript: true, signal }
  const result = await bash.exec(command, options)
  // A line that was stopped doesn't get its exit line, which would only run on after the stop.
  const exitLine = signal.aborted ? null : traps.takeExitLine(command, result.exitCode)
  if (exitLine === null) return result
  const { env } = result
  // Each `exec` starts afresh, so the variables are handed over, and the folder with them: after
  // "cd sub" the exit line runs in "sub".
  const end = await bash.exec(exitLine, { ...options, env, cwd: env["PWD"] ?? cwd })
  // The exit code is that of the line itself: when it ends with 3 and the exit line with 0, the
  // result is 3.
  return {
    stdout: result.stdout + end.stdout,
    stderr: result.stderr + end.stderr,
    exitCode: result.exitCode
  }
}

/** What the assistant has to know of files that were not read, or will be gone. */
const describeFiles = (
  tooLarge: ReadonlySet<string>,
  lost: readonly string[]
): readonly string[] => [
  ...[...tooLarge]
    .slice(0, MAX_NAMED_FILES)
    .map(
      (path) =>
        `bash: ${path}: too large to be read as a whole (more than ${MAX_FILE_SIZE}). Read a part of it with head, tail or grep`
    ),
  ...(lost.length > 0
    ? [
        `bash: not kept after this call, as it lies outside of ${LOCAL_MOUNT_PATH}: ${nameSome(lost)}`
      ]
    : [])
]

/** What commands have made in memory. */
async function listFiles(
  home: InMemoryFs,
  before: ReadonlySet<string>
): Promise<readonly string[]> {
  const files: string[] = []
  for (const path of home.getAllPaths()) {
    // Folders are paths too, hence the test for a file. A path that can't be looked up is skipped
    // instead of failing the whole call.
    if (!before.has(path) && (await home.stat(path).catch(() => null))?.isFile === true) {
      files.push(path)
    }
  }
  return files
}

function nameSome(paths: readonly string[]): string {
  // With five paths this is 2, and the text ends in "and 2 more"; with three or fewer nothing is
  // added.
  const more = paths.length - MAX_NAMED_FILES
  const named = paths.slice(0, MAX_NAMED_FILES).join(", ")
  return more > 0 ? `${named} and ${more} more` : named
}

/** Commands that can't read a file say that there is none. */
function tellTooLarge(stderr: string, tooLarge: ReadonlySet<string>): string {
  if (tooLarge.size === 0) return stderr
  // Only the last part of the path is compared, as a command may have been given a relative one. A
  // message about "logs/big.log" is matched by "big.log".
  const names = [...tooLarge].map((path) => posix.basename(path))
  // Goes line by line, so that a file that is really missing keeps its message when another one
  // was too large.
  return stderr
    .split("\n")
    .map((line) =>
      names.some((name) => line.includes(name)) ? line.replace(MISSING, "File too large") : line
    )
    .join("\n")
}

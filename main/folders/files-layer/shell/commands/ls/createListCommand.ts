/*
 * Lists files and folders as `ls` does. list first sorts the operands into files and folders,
 * shows the files in one block and then works through the folders, each a block of its own.
 * readFolder collects what a folder holds, and format sorts, marks and writes it, handing long
 * lists to formatLongLines. A path that cannot be read adds a line to stderr and does not stop the
 * others.
 */
import { type Command, type CommandContext, defineCommand, type FsStat } from "just-bash"
import { posix } from "node:path"
import { inBatches } from "../../../../disk-access/index.ts"
import { complain } from "../../output/CommandResult.ts"
import { runCommand } from "../../runningCommand.ts"
import { describeFileError } from "../describeFileError.ts"
import { readOptions } from "../readOptions.ts"
import { formatLongLines } from "./formatLongLines.ts"

const OPTIONS = {
  all: { type: "boolean", short: "a" },
  "almost-all": { type: "boolean", short: "A" },
  long: { type: "boolean", short: "l" },
  "human-readable": { type: "boolean", short: "h" },
  byTime: { type: "boolean", short: "t" },
  bySize: { type: "boolean", short: "S" },
  unsorted: { type: "boolean", short: "U" },
  reverse: { type: "boolean", short: "r" },
  recursive: { type: "boolean", short: "R" },
  directory: { type: "boolean", short: "d" },
  classify: { type: "boolean", short: "F" },
  slash: { type: "boolean", short: "p" },
  one: { type: "boolean", short: "1" },
  "group-directories-first": { type: "boolean" }
} as const
type OptionName = keyof typeof OPTIONS

export interface ListedFile {
  readonly name: string
  readonly stat: FsStat
  /** Where a link leads. */
  readonly linkTarget: string | null
}

/** In place of the emulator's `ls`, whose long lists show the same permissions for every file. */
export function createListCommand(): Command {
  return defineCommand("ls", (args, context) =>
    runCommand("ls", context, async () => {
      // "--color" and "--color=auto" are taken out first, as OPTIONS does not know them.
      const { values, operands, problem } = readOptions(
        args.filter((argument) => !/^--color(?:=|$)/.test(argument)),
        OPTIONS
      )
      if (problem !== null) return complain("ls", problem, 2)
      return list(operands.length === 0 ? ["."] : operands, values, context)
    })
  )
}

async function list(
  operands: readonly string[],
  options: ReadonlyMap<OptionName, unknown>,
  context: CommandContext
) {
  const { fs, cwd, signal } = context
  const blocks: string[] = []
  let stderr = ""
  // Collects the message and lets the caller go on; any message makes the exit code 2 in the end.
  const fail = (path: string, error: unknown) =>
    void (stderr += `ls: cannot access '${path}': ${describeFileError(error)}\n`)

  const files: ListedFile[] = []
  const folders: string[] = []
  for (const operand of operands) {
    try {
      const file = await readFile(operand, fs.resolvePath(cwd, operand), context)
      // A link to a folder shows the folder, unless it is to be described itself.
      const isFolder =
        file.stat.isDirectory ||
        (file.stat.isSymbolicLink && !options.has("long") && (await isFolderAt(operand, context)))
      if (isFolder && !options.has("directory")) folders.push(operand)
      else files.push(file)
    } catch (error) {
      fail(operand, error)
    }
  }
  // Named files come before all folders, whatever the order of the operands, and never with a
  // total.
  if (files.length > 0) blocks.push(format(files, options, false))

  const hasHeadings = operands.length > 1 || options.has("recursive")
  // The last is next, so that a folder comes right before what it holds.
  const waiting = folders.toReversed()
  // A stack instead of recursion. For the operands "a" and "b" it holds b, a; "a" is taken first,
  // and its inner folders are put on top of "b", so all of "a" is shown before "b".
  for (let folder = waiting.pop(); folder !== undefined; folder = waiting.pop()) {
    if (signal?.aborted === true) throw new Error("stopped")
    try {
      const listed = await readFolder(folder, options, context)
      const text = format(listed, options, options.has("long"))
      // Every line already ends in a line break, so joining the blocks with one more leaves an
      // empty line between them.
      blocks.push(hasHeadings ? `${folder}:\n${text}` : text)
      if (!options.has("recursive")) continue
      // Sorted as it was shown, so that the blocks follow in the order of the names above. With
      // "-a" the list holds "." and "..", and entering those would never end.
      const inner = sort(listed, options).filter(
        ({ name, stat }) => stat.isDirectory && !/^\.\.?$/.test(name)
      )
      // Pushed from last to first, because the stack gives back the last one first.
      for (const { name } of inner.toReversed()) {
        waiting.push(folder.endsWith("/") ? folder + name : `${folder}/${name}`)
      }
    } catch (error) {
      fail(folder, error)
    }
  }
  return { stdout: blocks.join("\n"), stderr, exitCode: stderr === "" ? 0 : 2 }
}

async function readFile(name: string, path: string, { fs }: CommandContext): Promise<ListedFile> {
  // Does not follow a link, so the link itself is described and its target only named.
  const stat = await fs.lstat(path)
  return { name, stat, linkTarget: stat.isSymbolicLink ? await fs.readlink(path) : null }
}

function isFolderAt(operand: string, { fs, cwd }: CommandContext): Promise<boolean> {
  // Follows the link, unlike readFile. A link that leads nowhere counts as no folder and is listed
  // as a file.
  return fs.stat(fs.resolvePath(cwd, operand)).then(
    ({ isDirectory }) => isDirectory,
    () => false
  )
}

async function readFolder(
  folder: string,
  options: ReadonlyMap<OptionName, unknown>,
  context: CommandContext
): Promise<readonly ListedFile[]> {
  const { fs, cwd } = context
  const path = fs.resolvePath(cwd, folder)
  const entries = (await fs.readdirWithFileTypes?.(path)) ?? []
  // "-A" shows hidden names as "-a" does; only "-a" adds "." and "..".
  const isShown = (name: string) =>
    !name.startsWith(".") || options.has("all") || options.has("almost-all")
  const shown = entries.filter(({ name }) => isShown(name))
  const dots = options.has("all") ? [".", ".."] : []
  // Without these three options no entry is asked for its stat, which saves one lstat per name in
  // a large folder.
  if (!["long", "byTime", "bySize"].some((name) => options.has(name as OptionName))) {
    // The names and types are known already.
    return [
      ...dots.map((name) => toFile({ ...FOLDER, name })),
      ...shown.map((entry) => toFile(entry))
    ]
  }
  const files: ListedFile[] = []
  const names = [...dots, ...shown.map(({ name }) => name)]
  for (const some of inBatches(names)) {
    // Batches run one after another and Promise.all keeps the order, so files stand as in names.
    // The join also resolves the dots: ".." within "/a/b" reads "/a".
    files.push(
      ...(await Promise.all(some.map((name) => readFile(name, posix.join(path, name), context))))
    )
  }
  return files
}

const FOLDER = { isFile: false, isDirectory: true, isSymbolicLink: false }

function toFile({
  name,
  ...type
}: Pick<FsStat, "isFile" | "isDirectory" | "isSymbolicLink"> & { readonly name: string }) {
  return { name, stat: { ...type, mode: 0, size: 0, mtime: new Date(0) }, linkTarget: null }
}

function sort(
  files: readonly ListedFile[],
  options: ReadonlyMap<OptionName, unknown>
): readonly ListedFile[] {
  // Leaves the order as it was read; reversing and putting folders first are skipped too.
  if (options.has("unsorted")) return files
  // Each "||" goes on to the next rule only when the one before sees no difference: folders first,
  // then time, size and name. "-r" turns around all but the folders, which stay in front. Names
  // compare by code unit, so "B" comes before "a".
  const compare = (left: ListedFile, right: ListedFile) =>
    (options.has("group-directories-first")
      ? Number(right.stat.isDirectory) - Number(left.stat.isDirectory)
      : 0) ||
    (options.has("reverse") ? -1 : 1) *
      ((options.has("byTime") ? right.stat.mtime.getTime() - left.stat.mtime.getTime() : 0) ||
        (options.has("bySize") ? right.stat.size - left.stat.size : 0) ||
        (left.name < right.name ? -1 : 1))
  return files.toSorted(compare)
}

function format(
  files: readonly ListedFile[],
  options: ReadonlyMap<OptionName, unknown>,
  hasTotal: boolean
): string {
  const sorted = sort(files, options)
  // Marks are added after sorting, so they have no say in the order. The names stay in step with
  // sorted, as formatLongLines gets both.
  const names = sorted.map(({ name, stat }) => name + readMark(stat, options))
  const lines = options.has("long")
    ? formatLongLines(sorted, names, { isForPeople: options.has("human-readable"), hasTotal })
    : names
  return lines.map((line) => `${line}\n`).join("")
}

function readMark(
  { isDirectory, isSymbolicLink, mode }: FsStat,
  options: ReadonlyMap<OptionName, unknown>
): string {
  // "-p" marks folders alone; "-F" marks them the same way and goes on to the other types.
  if (isDirectory) return options.has("classify") || options.has("slash") ? "/" : ""
  if (!options.has("classify")) return ""
  // One of the three execute bits is enough: 0o744 gets a "*", 0o644 does not.
  return isSymbolicLink ? "@" : (mode & 0o111) === 0 ? "" : "*"
}

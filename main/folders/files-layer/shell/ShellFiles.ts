import { type FileContent, type FsStat, type IFileSystem, unsafeBytesFromLatin1 } from "just-bash"
import { AsyncLocalStorage } from "node:async_hooks"
import { posix } from "node:path"
import { LOCAL_MOUNT_PATH } from "#shared/desktop/files-layer/MountedRoot.ts"
import { codedError, type ListedEntry, PERMISSION_BITS } from "../../disk-access/index.ts"
import { isLocalMountPath } from "../../mount-paths/index.ts"
import type { LayerFileSystem } from "../pending/createCopyOnWriteLayer.ts"
import { BYTE_COMMANDS } from "./commands/createByteCommand.ts"
import { disguise, undisguise } from "./commands/createGrepCommand.ts"
import { readExcerpt } from "./large-files/excerpts.ts"
import type { ReadPart } from "./large-files/LargeFiles.ts"
import type { RawBytes } from "./RawBytes.ts"
import { readRunningCommand } from "./runningCommand.ts"

/** So that a ping or a cancel never waits for a command that walks through thousands of files. */
const PAUSE_AFTER_MS = 10

/** No entry has such a name, so nothing is ever found or made under it. */
const NOWHERE = "/\0"

export interface ShellFiles extends IFileSystem {
  readonly readPart: ReadPart
}

/**
 * What the emulated shell sees as its disk: the user's folders under the mount, and around them a disk in
 * memory that ends with the call. Both take whole paths.
 *
 * The emulator forbids timers, `process.env` and imports while it runs, also to the file system that it
 * calls. So each operation runs in the context of the tool call that made this object.
 */
export function createShellFiles({
  folders,
  home,
  rawBytes,
  onTooLarge
}: {
  readonly folders: LayerFileSystem
  readonly home: IFileSystem
  readonly rawBytes: RawBytes
  /** Most commands only say that there is no such file. */
  readonly onTooLarge: (path: string) => void
}): ShellFiles {
  const inContextOfCall = AsyncLocalStorage.snapshot()
  let pausedAt = performance.now()

  function run<Value>(operation: () => Promise<Value>): Promise<Value> {
    const command = readRunningCommand()
    return inContextOfCall(async () => {
      if (performance.now() - pausedAt > PAUSE_AFTER_MS) {
        await new Promise((resolve) => setImmediate(resolve))
        pausedAt = performance.now()
      }
      return command ? command.run(operation) : operation()
    })
  }

  function sideOf(path: string): IFileSystem {
    return isLocalMountPath(path) ? folders : home
  }

  /** Runs on the entry, whose path is checked first as a real disk does. */
  function at<Value>(
    path: string,
    syscall: string,
    use: (files: IFileSystem, path: string) => Promise<Value>
  ): Promise<Value> {
    return run(async () => {
      const clean = cleanPath(path, syscall)
      const files = sideOf(clean)
      if (isFolderPath(path)) await requireFolder(files, clean, syscall)
      return use(files, clean)
    })
  }

  function listEntries(path: string): Promise<ListedEntry[]> {
    return at(path, "scandir", async (files, folder) => {
      if (files.readdirWithFileTypes) return files.readdirWithFileTypes(folder)
      const entries = []
      for (const name of await files.readdir(folder)) {
        const { isFile, isDirectory, isSymbolicLink } = await files.lstat(posix.join(folder, name))
        entries.push({ name, isFile, isDirectory, isSymbolicLink })
      }
      return entries
    })
  }

  async function readBuffer(files: IFileSystem, path: string): Promise<Uint8Array> {
    try {
      return await files.readFileBuffer(path)
    } catch (error) {
      if (error instanceof Error && error.message.startsWith("EFBIG")) onTooLarge(path)
      throw error
    }
  }

  function atFile<Value>(path: string, use: (bytes: Uint8Array) => Promise<Value>): Promise<Value> {
    const excerpt = readExcerpt(path)
    return at(path, "open", async (files, entry) =>
      use(excerpt ?? (await readBuffer(files, entry)))
    )
  }

  function toBytes(content: FileContent, options: EncodingOptions): Uint8Array {
    return typeof content === "string" ? rawBytes.write(content, readEncoding(options)) : content
  }

  async function copyAcross(from: string, to: string): Promise<void> {
    const [source, target] = [sideOf(from), sideOf(to)]
    const stat = await source.stat(from)
    if (!stat.isDirectory) {
      const isNew = !(await target.exists(to))
      await target.writeFile(to, await source.readFileBuffer(from))
      if (isNew && (stat.mode & 0o111) !== 0) await target.chmod(to, stat.mode & 0o777)
      return
    }
    await target.mkdir(to, { recursive: true })
    for (const name of await source.readdir(from)) {
      await copyAcross(posix.join(from, name), posix.join(to, name))
    }
  }

  async function isFile(path: string): Promise<boolean> {
    const files = sideOf(path)
    return (await files.exists(path)) && !(await files.stat(path)).isDirectory
  }

  /** Both paths of a move or a copy, checked. */
  async function readWay(from: string, to: string, syscall: string) {
    const [source, target] = [cleanPath(from, syscall), cleanPath(to, syscall)]
    const stat = await sideOf(source).lstat(source)
    if (isFolderPath(from)) await requireFolder(sideOf(source), source, syscall)
    // "mv notes.txt new/" must not make a file named "new".
    if (isFolderPath(to) && !stat.isDirectory) {
      await requireFolder(sideOf(target), target, syscall)
    }
    return { source, target, stat }
  }

  return {
    // Everything that a command names comes through here first.
    resolvePath(base, asked) {
      const path = undisguise(asked)
      // A disk has no entry without a name. The emulator would take the working folder.
      if (path === "") return NOWHERE
      const resolved = posix.resolve("/", base, path)
      // Keeps the promise that the name is a folder's.
      return /.\/\.?$/.test(path) && resolved !== "/" ? `${resolved}/` : resolved
    },
    // Patterns are matched folder by folder.
    getAllPaths: () => [],
    readFile: (path, options) =>
      atFile(path, async (bytes) => {
        const encoding = readEncoding(options)
        return encoding === "utf8"
          ? rawBytes.readText(bytes)
          : Buffer.from(bytes).toString(encoding)
      }),
    readFileBytes(path) {
      const isForBytes = Object.hasOwn(BYTE_COMMANDS, readRunningCommand()?.name ?? "")
      return atFile(path, async (bytes) =>
        unsafeBytesFromLatin1(
          isForBytes ? Buffer.from(bytes).toString("latin1") : rawBytes.readBytes(bytes)
        )
      )
    },
    readFileBuffer: (path) => atFile(path, async (bytes) => bytes),
    readPart: (path, part) =>
      at(path, "open", async (files, entry) =>
        files === folders
          ? folders.readPart(entry, part)
          : (await files.readFileBuffer(entry)).subarray(part.start, part.end)
      ),
    writeFile: (path, content, options) =>
      at(path, "open", (files, entry) => files.writeFile(entry, toBytes(content, options))),
    appendFile: (path, content, options) =>
      at(path, "open", (files, entry) => files.appendFile(entry, toBytes(content, options))),
    exists: (path) => at(path, "stat", (files, entry) => files.exists(entry)).catch(() => false),
    stat: (path) =>
      at(path, "stat", async (files, entry) => withPlainMode(await files.stat(entry))),
    lstat: (path) =>
      at(path, "lstat", async (files, entry) => withPlainMode(await files.lstat(entry))),
    mkdir: (path, options) =>
      run(async () => {
        const entry = cleanPath(path, "mkdir")
        await sideOf(entry).mkdir(entry, options)
      }),
    readdir: (path) => at(path, "scandir", (files, entry) => files.readdir(entry)),
    async readdirWithFileTypes(path) {
      const isSearched = /^[ef]?grep$/.test(readRunningCommand()?.name ?? "")
      const entries = await listEntries(path)
      // A search would take links for folders, and go round in circles.
      return isSearched
        ? entries
            .filter(({ isSymbolicLink }) => !isSymbolicLink)
            .map(({ name, isFile, isDirectory }) => ({
              name: disguise(name),
              isFile,
              isDirectory,
              isSymbolicLink: false
            }))
        : entries
    },
    rm: (path, options) =>
      at(path, "rm", async (files, entry) => {
        // A slash leads through a link, whose folder isn't meant to go.
        if (isFolderPath(path) && (await files.lstat(entry)).isSymbolicLink) {
          throw fileError("ENOTDIR", "not a directory", "rm", entry)
        }
        await files.rm(entry, options)
      }),
    cp: (from, to, options) =>
      run(async () => {
        const { source, target, stat } = await readWay(from, to, "cp")
        if (sideOf(source) === sideOf(target)) return sideOf(source).cp(source, target, options)
        if (stat.isDirectory && options?.recursive !== true) {
          throw fileError("EISDIR", "is a directory", "cp", source)
        }
        return copyAcross(source, target)
      }),
    mv: (from, to) =>
      run(async () => {
        const { source, target, stat } = await readWay(from, to, "mv")
        if (stat.isDirectory && (await isFile(target))) {
          throw fileError("ENOTDIR", "not a directory", "mv", target)
        }
        if (sideOf(source) === sideOf(target)) return sideOf(source).mv(source, target)
        if (sideOf(source) === folders) {
          await folders.noteRefusal(source)
          throw new Error(
            `nothing outside of ${LOCAL_MOUNT_PATH} is kept after this call. Copy it instead`
          )
        }
        await copyAcross(source, target)
        return sideOf(source).rm(source, { recursive: true })
      }),
    chmod: (path, mode) => at(path, "chmod", (files, entry) => files.chmod(entry, mode)),
    symlink: (target, path) => at(path, "symlink", (files, entry) => files.symlink(target, entry)),
    link: (from, to) =>
      run(async () => {
        const { source, target } = await readWay(from, to, "link")
        if (sideOf(source) !== sideOf(target)) {
          throw fileError("EXDEV", "cross-device link not permitted", "link", source)
        }
        await sideOf(source).link(source, target)
      }),
    readlink: (path) => at(path, "readlink", (files, entry) => files.readlink(entry)),
    realpath: (path) => at(path, "realpath", (files, entry) => files.realpath(entry)),
    utimes: (path, accessed, modified) =>
      at(path, "utimes", (files, entry) => files.utimes(entry, accessed, modified))
  }
}

type EncodingOptions = Parameters<IFileSystem["readFile"]>[1]

function readEncoding(options: EncodingOptions): NodeJS.BufferEncoding {
  const encoding = (typeof options === "string" ? options : options?.encoding) ?? "utf8"
  return encoding === "utf-8" ? "utf8" : encoding
}

function isFolderPath(path: string): boolean {
  return path.length > 1 && path.endsWith("/")
}

function cleanPath(path: string, syscall: string): string {
  if (path.includes("\0")) throw fileError("ENOENT", "no such file or directory", syscall, "")
  return posix.resolve("/", path)
}

async function requireFolder(files: IFileSystem, path: string, syscall: string): Promise<void> {
  const stat: FsStat = await files.stat(path)
  if (!stat.isDirectory) throw fileError("ENOTDIR", "not a directory", syscall, path)
}

/** The emulator prints the mode as it is, and knows the type by other fields. */
function withPlainMode(stat: FsStat): FsStat {
  return { ...stat, mode: stat.mode & PERMISSION_BITS }
}

function fileError(code: string, words: string, syscall: string, path: string): Error {
  return codedError(code, `${words}, ${syscall} '${path}'`)
}

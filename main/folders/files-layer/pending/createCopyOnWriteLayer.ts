/*
 * Gives shell tools a file system in which reads merge the disk with what is pending, and changes
 * are only recorded. A path is first turned into a folder key, by way of the links in it, and the
 * view then says what stands at that key. Changes wait in one queue, pass the exclusion rules for
 * the path as asked and as resolved, and are then handed to writes, removals or transfers, which
 * share the same pending state. Reads don't wait in that queue. Failed reads, moves and copies are
 * noted by disk identity for whoever holds the layer. Once something has been moved to the trash,
 * changes of other kinds are refused.
 */
import { type IFileSystem, unsafeBytesFromLatin1 } from "just-bash"
import { posix } from "node:path"
import { PERMISSION_BITS } from "../../disk-access/index.ts"
import { isLocalMountPath, toFolderPath, toMountPath } from "../../mount-paths/index.ts"
import { ToolRefusalError } from "../calls/toolErrors.ts"
import { FOLDER_SHELL_LIMITS } from "../limits/folderShellLimits.ts"
import { createChangeChecks } from "./createChangeChecks.ts"
import { createCopyExpansion } from "./createCopyExpansion.ts"
import { createPathResolver } from "./createPathResolver.ts"
import { createPendingChanges, type PendingChanges } from "./createPendingChanges.ts"
import { createRemovals } from "./createRemovals.ts"
import { createTransfers } from "./createTransfers.ts"
import { createView, type FilePart, type Place, statOf, type View } from "./createView.ts"
import { createWrites } from "./createWrites.ts"
import type { ChangeSetLimits } from "./holdings.ts"
import type { LayerDisk } from "./LayerDisk.ts"
import { fsError, layerError, TRASH_MESSAGES } from "./layerErrors.ts"
import { isLookBeforeChange } from "./lookBeforeChange.ts"
import { isTrashMove } from "./runAsTrashMove.ts"

/** Whether a missing path would be a folder. */
type DirectoryWhenMissing = boolean | (() => boolean | Promise<boolean>)

/** The files as the tools see them. Paths are mount paths, keys are folder paths. */
export interface LayerFileSystem extends IFileSystem {
  /**
   * Optional in the shell's own interface, required here, so that callers needn't test for it.
   */
  readonly readdirWithFileTypes: NonNullable<IFileSystem["readdirWithFileTypes"]>
  /** For a file that is too large to be read as a whole. */
  readonly readPart: (path: string, part: FilePart) => Promise<Uint8Array>
  /** The call wanted something of the entry that it was refused, and goes on as if it had it. */
  readonly noteRefusal: (path: string) => Promise<void>
}

export interface CopyOnWriteLayer {
  readonly files: LayerFileSystem
  readonly pending: PendingChanges
  readonly view: View
  /** Entries on disk of which the call was refused something: their keys by identity. */
  readonly refused: ReadonlyMap<string, string>
}

/**
 * The user's folders for a call that may change them. Nothing reaches the disk: what the call changes is
 * kept, and shown to it as if it were done.
 */
export function createCopyOnWriteLayer({
  disk,
  signal,
  limits
}: {
  readonly disk: LayerDisk
  readonly signal: AbortSignal
  readonly limits?: ChangeSetLimits
}): CopyOnWriteLayer {
  const pending = createPendingChanges({ names: disk.names, ...(limits && { limits }) })
  const view = createView(disk, pending)
  const paths = createPathResolver({ disk, pending, view })
  const checks = createChangeChecks(disk, pending)
  const expansion = createCopyExpansion({ disk, pending, view, signal })
  const removals = createRemovals({ pending, view, checks, signal })
  const writes = createWrites({ pending, view, checks, expansion })
  const transfers = createTransfers({
    disk,
    pending,
    view,
    checks,
    expansion,
    removals,
    writes,
    signal
  })
  const refused = new Map<string, string>()
  // Set after the first successful move to the trash and not reset. From then on checkDirectChange
  // lets only further trash moves through.
  let isTrashUsed = false
  // The tail of the queue. It holds the outcome of the last change with its failure swallowed, so
  // it never rejects.
  let lastChange: Promise<unknown> = Promise.resolve()

  /** One change after the other: each looks first and changes then. */
  function change<Value>(run: () => Promise<Value>): Promise<Value> {
    // If the tail could reject, one failed change would make every later one fail without being
    // run. The caller still gets the failure, because done is returned and not the caught promise.
    const done = lastChange.then(run)
    lastChange = done.catch(() => {})
    return done
  }

  // The fallback is used only when nothing stands at the key. As a function it is not called for
  // an entry that exists.
  async function isFolder(key: string, whenMissing: DirectoryWhenMissing): Promise<boolean> {
    const stat = statOf(await view.locate(key, "stat"))
    if (stat !== null) return stat.isDirectory
    return typeof whenMissing === "function" ? whenMissing() : whenMissing
  }

  // Judges the path as it was asked for, before links are followed. An excluded name is thus
  // refused even when a link leads from it to a place that is not excluded.
  async function checkDirectChange(path: string, whenMissing: DirectoryWhenMissing): Promise<void> {
    if (isTrashUsed && !isTrashMove()) throw new ToolRefusalError(TRASH_MESSAGES.sealed)
    const asked = toAskedPath(path, "stat")
    await disk.checkExcludedChange(asked, () => isFolder(pending.toKey(asked, "stat"), whenMissing))
  }

  async function checkResolvedChange(
    path: string,
    key: string,
    whenMissing: DirectoryWhenMissing
  ): Promise<void> {
    // Without a link or another spelling on the way, the key equals the asked path, which
    // checkDirectChange has judged already. Otherwise the place that is really reached has to pass
    // the rules as well.
    if (key === posix.resolve("/", toAskedPath(path, "stat"))) return
    await disk.checkExcludedChange(key, () => isFolder(key, whenMissing))
  }

  /** The key of a path that a change names, when the rules let it be changed. */
  async function admit(
    path: string,
    operation: string,
    whenMissing: DirectoryWhenMissing = false
  ): Promise<string> {
    await checkDirectChange(path, whenMissing)
    const asked = toAskedPath(path, operation)
    // The last name is not followed, so a change that names a link gets the key of the link
    // itself, not of its target. Links in the folders above are followed.
    const { key } = await paths.resolve(asked, operation, { followsLast: false })
    await checkResolvedChange(path, key, whenMissing)
    return key
  }

  async function find(path: string, operation: string, followsLast = true) {
    const asked = toAskedPath(path, operation)
    const found = await paths.resolve(asked, operation, { followsLast })
    // The resolver hands back a place only when it had to look up the last name. Otherwise, as for
    // a known folder or an unfollowed last name, it is located here.
    const { key, place = await view.locate(key, operation) } = found
    return { key, place, stat: statOf(place) }
  }

  /** For whoever only wants to know something of the entry. */
  async function look(path: string, operation: string, followsLast = true) {
    const found = await find(path, operation, followsLast)
    // Only what the disk supplies is checked for visibility. An entry that is pending skips this,
    // and so does a look that comes just before a change.
    if (found.place.type === "disk" && !isLookBeforeChange()) disk.checkVisible(found.key)
    return found
  }

  async function findStat(path: string, operation: string, followsLast = true) {
    const { key, stat } = await look(path, operation, followsLast)
    if (stat === null) throw fsError("ENOENT", operation, key)
    return stat
  }

  async function list(path: string) {
    const { key, stat } = await find(path, "scandir")
    if (stat === null) throw fsError("ENOENT", "scandir", key)
    if (!stat.isDirectory) throw fsError("ENOTDIR", "scandir", key)
    return view.list(key)
  }

  async function readFile(
    path: string,
    read: (key: string, place: Place) => Promise<Uint8Array>
  ): Promise<Uint8Array> {
    const { key, place, stat } = await find(path, "open")
    try {
      return await read(key, place)
    } catch (error) {
      // Failing to read a missing path or a folder is an ordinary error and is passed on without a
      // note. Only a regular file counts as refused.
      if (stat?.isFile === true) noteRefusal(key, place)
      throw error
    }
  }

  function noteRefusal(key: string, place: Place): void {
    const identity = findDiskIdentity(place)
    if (identity !== null) refused.set(identity, key)
  }

  /** The commands that follow may remove what they take for moved or copied. */
  async function takeAlong(key: string, run: () => Promise<void>): Promise<void> {
    // Any failure inside counts, also that of admitting the target: the source then still stands
    // where it was, and a later command could remove it in the belief that it had been taken
    // along.
    try {
      await run()
    } catch (error) {
      noteRefusal(key, await view.locate(key, "stat"))
      throw error
    }
  }

  const readBytes = (path: string) =>
    readFile(path, async (key, place) => {
      // The size is tested before reading, so that a file that is too large is never loaded.
      requireRoom(key, statOf(place)?.size ?? 0)
      return view.readBytes(key, place)
    })

  async function moveToTrash(path: string): Promise<void> {
    // One pending entry is enough to refuse the first trash move. Later ones pass, since what is
    // pending then comes from the trash moves before them.
    const [anyChange] = pending.entries()
    if (!isTrashUsed && anyChange !== undefined) throw new ToolRefusalError(TRASH_MESSAGES.sealed)
    const key = await admit(path, "rm")
    await disk.checkExcludedInside(key, view.listNames)
    await removals.trash(key)
    paths.forget()
    // Set last, so that a trash move that fails doesn't seal the layer against other changes.
    isTrashUsed = true
  }

  const files: LayerFileSystem = {
    resolvePath: (base, path) => posix.resolve("/", base, path),
    getAllPaths: () => [],
    readFileBuffer: readBytes,
    readPart: (path, part) =>
      readFile(path, async (key, place) => {
        // Only the part has to fit: from 1000 to 1500 counts as 500 bytes, however large the file
        // is.
        requireRoom(key, part.end - part.start)
        return view.readPart(key, place, part)
      }),
    async noteRefusal(path) {
      const { key, place } = await find(path, "stat", false)
      noteRefusal(key, place)
    },
    readFile: async (path, options) => {
      const encoding = (typeof options === "string" ? options : options?.encoding) ?? "utf8"
      return Buffer.from(await readBytes(path)).toString(encoding)
    },
    // Latin-1 maps each byte to one character, so the byte 0xE9 becomes U+00E9 and nothing is
    // lost, unlike when decoding as UTF-8.
    readFileBytes: async (path) =>
      unsafeBytesFromLatin1(Buffer.from(await readBytes(path)).toString("latin1")),
    // Every failure counts as absence, not just a missing entry.
    exists: (path) =>
      findStat(path, "stat").then(
        () => true,
        () => false
      ),
    stat: (path) => findStat(path, "stat"),
    lstat: (path) => findStat(path, "lstat", false),
    readdir: async (path) => (await list(path)).map(({ name }) => name),
    readdirWithFileTypes: async (path) => [...(await list(path))],
    async realpath(path) {
      const { key, stat } = await look(path, "realpath")
      if (stat === null) throw fsError("ENOENT", "realpath", key)
      return toMountPath(key)
    },
    async readlink(path) {
      const { key, place } = await look(path, "readlink", false)
      if (place.type === "disk" && place.stat.isSymbolicLink) return disk.readLink(place.diskKey)
      throw fsError(statOf(place) === null ? "ENOENT" : "EINVAL", "readlink", key)
    },

    // Admission runs inside the queue, so the key is resolved against what earlier changes have
    // left.
    writeFile: (path, content, options) =>
      change(async () => writes.writeBytes(await admit(path, "write"), toBytes(content, options))),
    appendFile: (path, content, options) =>
      change(async () =>
        writes.appendBytes(await admit(path, "append"), toBytes(content, options))
      ),
    mkdir: (path, options) =>
      change(async () => {
        // The path is usually still missing, so the rules are told to judge it as a folder.
        await writes.makeFolder(await admit(path, "mkdir", true), options?.recursive === true)
      }),
    chmod: (path, mode) =>
      change(async () => writes.setPermissions(await admit(path, "chmod"), mode & PERMISSION_BITS)),
    utimes: (path, accessed, modified) =>
      change(async () =>
        writes.setTimes(await admit(path, "utimes"), {
          atimeMs: accessed.getTime(),
          mtimeMs: modified.getTime()
        })
      ),

    rm: (path, options) =>
      change(async () => {
        if (isTrashMove()) {
          await moveToTrash(path)
          return
        }
        const key = await admit(path, "rm")
        const isRecursive = options?.recursive === true
        if (isRecursive) await disk.checkExcludedInside(key, view.listNames)
        // Comes before the removal: with /a copied to /b, /b is a single entry, and /b/x can only
        // be taken out once the entries of /b stand on their own.
        await expansion.expandAbove(key)
        await removals.remove({ key, isRecursive, isForced: options?.force === true })
        // The resolver remembers folders that lead through no link. After a removal that may no
        // longer hold for the path.
        paths.forget()
      }),
    mv: (source, target) =>
      change(async () => {
        const sourceKey = await admit(source, "mv")
        await takeAlong(sourceKey, async () => {
          const targetKey = await admit(target, "mv")
          const name = posix.basename(target)
          // Where spellings are one name, an entry can still be given another.
          const isRespelled = sourceKey === targetKey && name !== posix.basename(sourceKey)
          // Where case is folded, moving a.txt to A.txt admits both as the key a.txt. The basename
          // of the target still says A.txt, so the new key is built from that and the move isn't
          // one onto itself.
          await transfers.move(
            sourceKey,
            isRespelled ? posix.join(posix.dirname(sourceKey), name) : targetKey
          )
        })
        paths.forget()
      }),
    cp: (source, target, options) =>
      change(async () => {
        const isRecursive = options?.recursive === true
        const asked = toAskedPath(source, "cp")
        // The source isn't changed, so it is resolved but not admitted. A recursive copy takes a
        // link at the end as the link, a plain one takes what it leads to.
        const { key } = await paths.resolve(asked, "cp", { followsLast: !isRecursive })
        await takeAlong(key, async () =>
          transfers.copy(key, await admit(target, "cp"), isRecursive)
        )
      }),

    symlink: (_, path) => Promise.reject(refuseLink("symlink", path)),
    link: (_, path) => Promise.reject(refuseLink("link", path))
  }
  return { files, pending, view, refused }
}

/** What is read has to fit into memory, and several times. */
function requireRoom(key: string, size: number): void {
  if (size <= FOLDER_SHELL_LIMITS.maxFileReadBytes) return
  throw layerError("EFBIG", `file too large to be read, '${toMountPath(key)}'`)
}

/** Of the entry on disk whose content stands there. */
function findDiskIdentity(place: Place): string | null {
  // A pending entry counts by its own file on disk if it has one, else by the one it was moved or
  // copied from. A file made by the call has neither and gives null.
  if (place.type === "disk") return place.stat.identity
  if (place.type !== "pending") return null
  const { entry } = place
  const onDisk = entry.kind === "special" ? null : entry.onDisk
  return (onDisk ?? entry.origin?.onDisk)?.identity ?? null
}

/** A folder path as it was asked for. Outside of the mount there is nothing. */
function toAskedPath(path: string, operation: string): string {
  // Dots are resolved as text before any link is looked at: /x/../y becomes /y even when x is a
  // link to elsewhere.
  const whole = posix.resolve("/", path)
  if (isLocalMountPath(whole)) return toFolderPath(whole)
  throw layerError("ENOENT", `no such file or directory, ${operation} '${path}'`)
}

type Content = Parameters<IFileSystem["writeFile"]>[1]
type Encoding = Parameters<IFileSystem["writeFile"]>[2]

function toBytes(content: Content, options: Encoding): Uint8Array {
  // Bytes are passed on as they are, and the encoding matters only for text, where it defaults to
  // UTF-8.
  if (typeof content !== "string") return content
  return Buffer.from(content, typeof options === "string" ? options : options?.encoding)
}

/** A change set has none. */
function refuseLink(operation: string, path: string): Error {
  return layerError("ENOTSUP", `links can't be made in the user's folders, ${operation} '${path}'`)
}

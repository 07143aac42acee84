/*
 * Keeps knowledge documents in a `CloudData` as two kinds of records: an index of the files
 * without their text, and for each path a list of versions. The first look at the index fills both
 * from `firstFiles`. `save` and `apply` find the file, refuse it if it may not be edited, compare
 * the id of its newest version with the one that the caller expects, and only then call `write`.
 * `write` and `addAll` make none of these checks, so their callers answer for them.
 */
import { TRPCError } from "@trpc/server"
import { diffLines } from "diff"
import {
  KNOWLEDGE_BASE_ROOT_PATH,
  KNOWLEDGE_ENTRYPOINT_FILE_NAME
} from "#shared/records/knowledge/paths.ts"
import type {
  KnowledgeApply,
  KnowledgeSave,
  KnowledgeVersion
} from "#shared/service/knowledgeBase.ts"
import type { CloudData } from "../base/CloudData.ts"
import { findOne } from "../base/findOne.ts"
import { firstFiles } from "./firstFiles.ts"

/** What is known of a file without its text. */
export interface KnowledgeFile {
  /** Below the root. */
  readonly path: readonly string[]
  readonly title: string
  readonly description: string | null
  /** Who writes it, where nobody else may. */
  readonly managedBy: string | null
  readonly updatedAt: Date
}

export interface StoredVersion extends KnowledgeVersion {
  readonly content: string
  /** Of the sitting in which it was written. */
  readonly editSessionId: string | null
}

export type KnowledgeAuthor = KnowledgeVersion["author"]

interface NewFile {
  readonly file: KnowledgeFile
  readonly content: string
}

const index = "knowledge/index"
/** Older versions than so many are forgotten. */
const mostVersions = 200

/** What the assistant and one person have written down, with all its versions. */
export class KnowledgeStore {
  readonly #own: CloudData
  readonly #now: () => number

  constructor(own: CloudData, now: () => number) {
    this.#own = own
    this.#now = now
  }

  files(): readonly KnowledgeFile[] {
    const known = this.#own.read<readonly KnowledgeFile[] | null>(index, null)
    if (known) return known
    return this.#own.atOnce(() => {
      // Must come before the loop: `write` calls `files()` itself, and with the index still null
      // that would begin the filling again, without end.
      this.#own.write(index, [])
      for (const { versions, path, ...file } of firstFiles) {
        // The order gives the ids: the cold room's versions of 31, 9 and 2 days ago become "1",
        // "2" and "3", and the last one written leaves its time in the index.
        for (const { daysAgo, author, content } of versions) {
          const at = this.#now() - daysAgo * 24 * 60 * 60 * 1000
          this.write({ ...file, path: path.split("/"), updatedAt: new Date(at) }, author, content)
        }
      }
      return this.files()
    })
  }

  /** By its absolute path, in which a folder stands for its first document. */
  find(absolutePath: string): KnowledgeFile {
    const root = `${KNOWLEDGE_BASE_ROOT_PATH}/`
    // Null for a path outside the root. No joined path equals null, so such a path matches no
    // file.
    const path = absolutePath.startsWith(root) ? absolutePath.slice(root.length) : null
    return findOne(this.files(), (file) => file.path.join("/") === path)
  }

  /** The newest first. */
  versionsOf({ path }: Pick<KnowledgeFile, "path">): readonly StoredVersion[] {
    return this.#own.read<readonly StoredVersion[]>(`knowledge/file/${path.join("/")}`, [])
  }

  save(save: KnowledgeSave, author: KnowledgeAuthor): StoredVersion {
    const { path, content, editSessionId, expectedCurrentVersionId } = save
    return this.#own.atOnce(() => {
      const file = this.#findOwn(path)
      const [head] = this.versionsOf(file)
      // The same save may come twice.
      if (head?.content === content) return head
      // Stands after the comparison of texts, because a repeated save still names the version
      // before its own and would be refused here.
      if (head?.id !== expectedCurrentVersionId) throw hasChanged()
      return this.write(
        { ...file, updatedAt: new Date(this.#now()) },
        author,
        content,
        editSessionId
      )
    })
  }

  /**
   * Puts an older text on top as a new version, so the versions in between stay. It belongs to no
   * sitting, so the next save cannot replace it.
   */
  apply({ path, versionId, expectedCurrentVersionId }: KnowledgeApply, author: KnowledgeAuthor) {
    return this.#own.atOnce(() => {
      const file = this.#findOwn(path)
      const versions = this.versionsOf(file)
      if (versions[0]?.id !== expectedCurrentVersionId) throw hasChanged()
      const { content } = findOne(versions, ({ id }) => id === versionId)
      return this.write({ ...file, updatedAt: new Date(this.#now()) }, author, content)
    })
  }

  /** What one sitting writes is one version, but each of its texts has an id of its own. */
  write(
    file: KnowledgeFile,
    author: KnowledgeAuthor,
    content: string,
    editSessionId: string | null = null
  ): StoredVersion {
    const versions = this.versionsOf(file)
    const [head] = versions
    // Two writes without a sitting both carry null, and must not be taken for one sitting.
    const isSameSitting = editSessionId !== null && head?.editSessionId === editSessionId
    // Within a sitting the newest version gives way to the new one, yet the id still counts on
    // from it. After "3", a first save makes "4"; the next one makes "5" in its place, with its
    // changed lines counted against "3". A save that still expects "4" is refused.
    const older = isSameSitting ? versions.slice(1) : versions
    const version: StoredVersion = {
      id: String(Number(head?.id ?? 0) + 1),
      createdAt: file.updatedAt,
      author,
      content,
      editSessionId,
      ...countChangedLines(older[0]?.content ?? "", content)
    }
    const path = file.path.join("/")
    this.#own.write(`knowledge/file/${path}`, [version, ...older].slice(0, mostVersions))
    // Taking out the old entry first keeps each path in the index once, and lets the same lines
    // serve new files and known ones.
    const others = this.files().filter((other) => other.path.join("/") !== path)
    this.#own.write(index, [...others, file])
    return version
  }

  /** Many at once, without a history. */
  addAll(files: readonly NewFile[], author: KnowledgeAuthor) {
    this.#own.atOnce(() => {
      const paths = new Set(files.map(({ file }) => file.path.join("/")))
      // The index is read once before the loop and written once after it. Files at the same paths
      // lose their entries here and their earlier versions below.
      const others = this.files().filter(({ path }) => !paths.has(path.join("/")))
      for (const { content, file } of files) {
        const version: StoredVersion = {
          id: "1",
          createdAt: file.updatedAt,
          author,
          content,
          editSessionId: null,
          ...countChangedLines("", content)
        }
        this.#own.write(`knowledge/file/${file.path.join("/")}`, [version])
      }
      this.#own.write(index, [...others, ...files.map(({ file }) => file)])
    })
  }

  #findOwn(path: string): KnowledgeFile {
    const file = this.find(path)
    // Table files and the like can be read but not edited, just as documents that somebody else
    // manages.
    if (file.managedBy !== null || !isText(file)) throw new TRPCError({ code: "FORBIDDEN" })
    return file
  }
}

export const isText = ({ path }: Pick<KnowledgeFile, "path">): boolean =>
  path.at(-1)!.endsWith(".md")

/** A topic's first document stands at its folder. */
export const toRoutePath = ({ path }: Pick<KnowledgeFile, "path">): string[] =>
  path.at(-1) === KNOWLEDGE_ENTRYPOINT_FILE_NAME ? path.slice(0, -1) : [...path]

/**
 * A line that was altered counts as one removed and one added. From "# A\n" to "# A\n\nB\n" it is
 * 2 added and 0 removed; against an empty text every line is added.
 */
function countChangedLines(before: string, after: string) {
  const changes = diffLines(before, after)
  const count = (kind: "added" | "removed"): number =>
    changes.reduce((sum, change) => sum + (change[kind] ? change.count : 0), 0)
  return { added: count("added"), removed: count("removed") }
}

const hasChanged = (): TRPCError =>
  new TRPCError({ code: "CONFLICT", message: "Somebody has changed the document since." })

/*
 * Presents the knowledge files of an account as a tree that can be browsed, and saves changes as
 * versions. Files have two paths: the one they are stored under, and a route path for the reader,
 * which can be shorter. Entries are worked out from the files at each request, and titles and
 * breadcrumbs are then looked up among them. Writing goes through the store, with the account's
 * person as author.
 */
import { KNOWLEDGE_BASE_ROOT_PATH, KNOWLEDGE_FILE_PATH } from "#shared/records/knowledge/paths.ts"
import type { KnowledgeBaseHandlers, KnowledgeReaderEntry } from "#shared/service/knowledgeBase.ts"
import { findOne } from "../base/findOne.ts"
import {
  isText,
  KnowledgeStore,
  toRoutePath,
  type KnowledgeAuthor,
  type KnowledgeFile
} from "../knowledge/KnowledgeStore.ts"
import type { Account } from "../people/Account.ts"

/**
 * Serves as the root itself and as the pattern for folders that have no document.
 */
const rootEntry: KnowledgeReaderEntry = {
  type: "root",
  label: "Knowledge",
  path: [],
  absolutePath: KNOWLEDGE_BASE_ROOT_PATH,
  description: null,
  managedBy: null,
  readOnly: false,
  updatedAt: null
}

export function knowledgeBase(account: Account, now: () => number): KnowledgeBaseHandlers {
  const store = new KnowledgeStore(account.own, now)
  const author = (): KnowledgeAuthor => ({ type: "user", name: account.person.name })
  // Compares paths joined by slashes, as arrays are not equal by content. Callers that have
  // already read the files pass their entries, so one answer rests on one reading.
  const present = (path: readonly string[], entries = listEntries(store.files())) => {
    const find = (wanted: readonly string[]) =>
      findOne(entries, (entry) => entry.path.join("/") === wanted.join("/"))
    const { label: title, description } = find(path)
    // Each step looks up the folder above it: for ["recipes", "brie"] the slices are [] and
    // ["recipes"], so the trail has the root and recipes but not the page itself. The root has an
    // empty trail.
    const breadcrumbs = path.map((_, depth) => {
      const { label, path: folder } = find(path.slice(0, depth))
      return { label, path: folder }
    })
    return { title, description, breadcrumbs }
  }
  return {
    access: () => ({ type: readAccess(account) }),
    listReaderEntries: () => listEntries(store.files()),
    getReaderPresentation: (path) => present(toRoutePath({ path: [...path] })),
    readerNode(asked) {
      const files = store.files()
      // The root has no file behind it, so an empty path is kept as it is.
      const path = asked.length > 0 ? toRoutePath({ path: [...asked] }) : []
      const { breadcrumbs, ...heading } = present(path, listEntries(files))
      // Matched by route path, so a folder's address finds the document that stands for the
      // folder.
      const file = files.find((one) => toRoutePath(one).join("/") === path.join("/"))
      if (file && isText(file)) {
        // The first version supplies the content shown. Its id goes along with the document, so
        // the reader knows which version it has.
        const { id: versionId, content } = store.versionsOf(file)[0]!
        // A stored path longer than the route means that the document stands for its folder, which
        // makes it a page.
        return {
          type: file.path.length > path.length ? "page" : "file",
          document: {
            presentation: { ...heading, breadcrumbs },
            routePath: path,
            target: { path: toAbsolutePath(file.path) },
            downloadUrl: toDownloadUrl(file.path),
            managedBy: file.managedBy,
            readOnly: file.managedBy !== null,
            updatedAt: file.updatedAt,
            content,
            versionId
          }
        }
      }
      // What gets here is no text: the root, a file of another kind, or a folder without a
      // document. The root is tested first, and only a file has something to download.
      return {
        type: path.length === 0 ? "root" : file ? "asset" : "folder",
        title: heading.title,
        breadcrumbs,
        path,
        absolutePath: toAbsolutePath(path),
        downloadUrl: file ? toDownloadUrl(file.path) : null
      }
    },
    // The content is left out of the list. readVersion brings it for one version.
    listVersions: (path) =>
      store.versionsOf(store.find(path)).map(({ id, createdAt, author, added, removed }) => ({
        id,
        createdAt,
        author,
        added,
        removed
      })),
    readVersion: ({ path, versionId }) =>
      findOne(store.versionsOf(store.find(path)), ({ id }) => id === versionId),
    save: (save) => toSaved(store.save(save, author())),
    applyVersion: (apply) => toSaved(store.apply(apply, author()))
  }
}

/**
 * Only an explicit false switches something off; a missing setting counts as on. If both are off,
 * the answer is "disabled_by_admin", since that is asked first.
 */
function readAccess({ organization }: Account) {
  const { knowledgeBaseEnabled, workTabEnabled } = organization.settings
  if (knowledgeBaseEnabled?.value === false) return "disabled_by_admin"
  // It belongs to the work surface.
  return workTabEnabled?.value === false ? "unavailable" : "enabled"
}

/** Folders without a first document are there all the same. */
function listEntries(files: readonly KnowledgeFile[]): KnowledgeReaderEntry[] {
  // Keyed by the joined route path, with the root under the empty key. A Map keeps the order of
  // insertion, so the root leads, then come the files, then the added folders.
  const entries = new Map([["", rootEntry]])
  for (const { title, ...file } of files) {
    const path = toRoutePath(file)
    entries.set(path.join("/"), {
      type: path.length < file.path.length ? "page" : "file",
      label: title,
      path,
      absolutePath: toAbsolutePath(file.path),
      description: file.description,
      managedBy: file.managedBy,
      readOnly: file.managedBy !== null,
      updatedAt: file.updatedAt
    })
  }
  // Runs after all files are entered, so a folder with its own document keeps that document's
  // title and description.
  for (const { path } of files) {
    // Goes from the nearest folder upwards and stops before the root. A file at ["recipes",
    // "soft", "brie.md"] adds "recipes/soft" and then "recipes", labelled Soft and Recipes.
    for (let depth = path.length - 1; depth > 0; depth--) {
      const folder = path.slice(0, depth)
      const key = folder.join("/")
      // Several files share a folder, and the first of them has already added it.
      if (entries.has(key)) continue
      const name = folder.at(-1)!
      entries.set(key, {
        ...rootEntry,
        type: "page",
        label: name.charAt(0).toUpperCase() + name.slice(1),
        path: folder,
        absolutePath: toAbsolutePath(folder)
      })
    }
  }
  return [...entries.values()]
}

/**
 * An empty path gives the root path alone, without a slash at the end.
 */
const toAbsolutePath = (path: readonly string[]): string =>
  [KNOWLEDGE_BASE_ROOT_PATH, ...path].join("/")

/**
 * Each part is encoded by itself, so a slash within a name becomes %2F while those between the
 * parts stay.
 */
const toDownloadUrl = (path: readonly string[]): string =>
  KNOWLEDGE_FILE_PATH + path.map(encodeURIComponent).join("/")

/**
 * A version's creation time is the document's time of change, and its content is not sent back.
 */
const toSaved = ({ id, createdAt }: { readonly id: string; readonly createdAt: Date }) => ({
  versionId: id,
  updatedAt: createdAt
})

/*
 * Plays the service for examples and tests. One call keeps its libraries and documents in local
 * variables and answers procedures by name from them. The lists wait for `read` and the changes
 * for `onChange`, so a caller can delay or refuse either. Creating, updating and deleting alter
 * what later reads give; uploads, web pages, sharing and renames are answered without leaving a
 * trace.
 */
import type {
  DocumentsRequest,
  Library,
  LibraryDocument,
  LibrarySharing,
  NewLibrary
} from "#shared/service/library.ts"
import type { CrawlEntry, LibraryCrawler } from "#shared/service/libraryCrawler.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"

/**
 * The given fields come last and win over the defaults, so a caller names only what matters to its
 * case.
 */
export const aLibrary = (fields: Partial<Library> = {}): Library => ({
  id: "recipes",
  name: "Recipes",
  description: "What the dairy may make",
  owner_type: "User",
  owner_id: "nora",
  owner: { name: "Nora Lindqvist", email: "nora@tidewater.test" },
  sharing_scope: "private",
  explicit_user_members_count: 1,
  org_sharing_role: null,
  workspace_sharing_role: null,
  role: "Owner",
  documents_count: 3,
  updated_at: new Date("2026-04-14T08:00:00.000Z"),
  ...fields
})

/**
 * Belongs by default to the library that aLibrary makes by default.
 */
export const aDocument = (fields: Partial<LibraryDocument> = {}): LibraryDocument => ({
  id: "butter",
  library_id: "recipes",
  name: "Butter.md",
  mime_type: "text/markdown",
  size: 2100,
  created_at: new Date("2026-04-14T08:00:00.000Z"),
  state: "ready",
  failure_reason: null,
  source_url: null,
  ...fields
})

interface LibrariesService {
  readonly libraries?: readonly Library[]
  readonly documents?: readonly LibraryDocument[]
  readonly sharings?: readonly LibrarySharing[]
  readonly crawler?: LibraryCrawler
  readonly entries?: readonly CrawlEntry[]
  /**
   * They become the feature flags of the organization in the session.
   */
  readonly flags?: Readonly<Record<string, boolean>>
  /** Lists are still on their way, or fail. */
  readonly read?: () => Promise<void>
  /** Before each change, by the name of its procedure. What it rejects is refused. */
  readonly onChange?: (procedure: string, input: unknown) => Promise<void> | void
}

/** A service with libraries. Gives the calls, in their order. */
export function answerLibraries({
  libraries: first = [aLibrary()],
  documents: firstDocuments = [],
  sharings = [],
  crawler,
  entries = [],
  flags = {},
  read = async () => {},
  onChange = () => {}
}: LibrariesService = {}): readonly string[] {
  // Changes put a new array in these variables instead of altering the old one, so the arrays of
  // the caller stay as they are and can serve several calls.
  let libraries = first
  let documents = firstDocuments
  const find = (id: string) => libraries.find((library) => library.id === id)!
  // Wraps the answer to a change so that onChange runs first. If that throws or rejects, the
  // answer never runs and the lists keep their state; if it returns a pending promise, the change
  // waits with it.
  const change =
    <Input, Answer>(name: string, answer: (input: Input) => Answer) =>
    async (input: Input): Promise<Answer> => {
      await onChange(name, input)
      return answer(input)
    }
  const on = { value: true }
  return answerService({
    "user.session": () =>
      aSession({ organization: { id: "tidewater", name: "Tidewater", featureFlags: flags } }),
    "settings.get": () => ({
      chatTabEnabled: on,
      codeTabEnabled: on,
      workTabEnabled: on,
      workAccessEnabled: on,
      libraryShareWarningEnabled: on
    }),
    "client.env": () => ({ SERVES_CHAT: true }),
    "chatWork.isMigrated": () => false,
    "permission.check": () => true,
    "principals.get": ({ id, kind }: { id: string; kind: string }) => ({ id, kind, name: id }),
    "library.list": async () => {
      // A promise that never settles keeps the list loading, and a rejected one makes it fail.
      await read()
      return { data: libraries, nextPageToken: null }
    },
    "library.get": ({ id }: { id: string }) => find(id),
    "library.project": () => null,
    "library.crawler": () => crawler ?? null,
    "library.crawlEntries": () => ({ data: entries, total: entries.length }),
    "library.libraryDocuments": async ({ search }: DocumentsRequest) => {
      await read()
      // Only the search is applied, and it minds upper and lower case: "butter" doesn't find
      // "Butter.md". Library, page and sorting are ignored, so every library shows the same files,
      // all on one page.
      const data = documents.filter(({ name }) => name.includes(search))
      return { data, total: data.length }
    },
    "library.getSupportedFiletypes": () => ({
      accepted_types: { "text/plain": "txt", "image/png": "png", "application/pdf": ".PDF" },
      max_file_size_bytes: 1000
    }),
    "library.shareData": () => sharings,
    "library.create": change("create", ({ id, name }: NewLibrary) => {
      // Everything but id and name comes from aLibrary, so a new library also claims three
      // documents.
      libraries = [...libraries, aLibrary({ id, name })]
      return find(id)
    }),
    "library.updateLibrary": change("updateLibrary", ({ id, name, description }: NewLibrary) => {
      // A description that is left out becomes null, so an update with just a name clears it.
      const changed = { ...find(id), name, description: description ?? null }
      libraries = libraries.map((library) => (library.id === id ? changed : library))
      return changed
    }),
    "library.createWithCrawler": change("createWithCrawler", () => aLibrary()),
    "library.uploadDocument": change("uploadDocument", () => aDocument()),
    "library.addWebpage": change("addWebpage", () => aDocument()),
    "library.grantAccess": change("grantAccess", () => {}),
    "library.removeAccess": change("removeAccess", () => {}),
    "library.renameDocument": change("renameDocument", () => {}),
    "library.deleteDocuments": change(
      "deleteDocuments",
      ({ documentIds }: { documentIds: readonly string[] }) => {
        // Ids that no document has are passed over, as for uploads, which are never added to the
        // list.
        documents = documents.filter(({ id }) => !documentIds.includes(id))
      }
    )
  })
}

/*
 * Moves what lies in several older databases and in localStorage into the one "entries" store.
 * Each former database has a toEntry that turns its old key and value into a new key of person,
 * organization, workspace, collection, name and window. takeOverFormer first reads everything,
 * then writes it in a single transaction together with the done key, and only then deletes the
 * originals. A database that can't be read is left where it is, and a damaged entry is dropped by
 * itself.
 */
import { endOf, openDatabase, resultOf } from "../../base/stored/index.ts"
import { captureException } from "../../base/telemetry/index.ts"
import type { EntryKey } from "./KeptDisk.ts"

/** Earlier versions had a database for each kind. */
interface FormerDatabase {
  readonly name: string
  readonly storeName: string
  /**
   * May throw on a damaged value: readFormer then leaves out that entry alone.
   */
  readonly toEntry: (key: readonly string[], value: unknown) => readonly [EntryKey, unknown]
}

/** `owner` is the organization and the person. */
const ofOrganization = (owner = ""): [string, string, string] => {
  // The order turns round: "tidewater nora" becomes person "nora", organization "tidewater" and an
  // empty workspace, which these owners did not name.
  const [organization = "", person = ""] = owner.split(" ")
  return [person, organization, ""]
}

/** Every composer, and whoever had texts to keep, wrote these. */
interface FormerDraft {
  readonly serializedMessage: string
  readonly serializedFiles: string
  /**
   * Where it is missing, the time of the takeover counts instead.
   */
  readonly updatedAt?: number
}

/**
 * For kinds that kept a whole form as JSON in the message. Text that is no JSON, such as
 * "pending", has to go through textOf, since this would throw.
 */
const parse = ({ serializedMessage }: FormerDraft): unknown => JSON.parse(serializedMessage)
const textOf = ({ serializedMessage }: FormerDraft): string => serializedMessage

/**
 * The draft key lay among the fields of the request and now stands beside it. The files were JSON
 * of their own.
 */
function parseRequest(draft: FormerDraft, place: string): unknown {
  const { draftKey, ...request } = parse(draft) as { readonly draftKey?: string }
  return { place, request, draftKey, files: JSON.parse(draft.serializedFiles) as unknown }
}

/** By how its name began: the collection of each kind, and what it holds. The last one takes all others. */
const kinds: readonly (readonly [RegExp, string, (draft: FormerDraft) => unknown])[] = [
  [/^unsent /, "unsent", (draft) => parseRequest(draft, "unsent")],
  [/^aside /, "unsent", (draft) => parseRequest(draft, "aside")],
  [/^made /, "unsent", (draft) => parseRequest(draft, "made")],
  [/^(?=new task$)/, "tasks", parse],
  [/^code unsent /, "unsent in coding", parse],
  [/^code starting /, "session starts", parse],
  [/^code goal /, "goals", parse],
  [/^code loop /, "loops", parse],
  [/^code instructions /, "instructions", parse],
  [/^code dialog project /, "project changes", parse],
  [/^code dialog (?=new-project$)/, "new projects", parse],
  [/^(?=code connecting )/, "connecting", textOf],
  [/^/, "drafts", (draft) => draft]
]

const formerDatabases: readonly FormerDatabase[] = [
  {
    name: "chat-drafts",
    storeName: "drafts",
    toEntry([owner = "", name = "", window = ""], value) {
      const draft = value as FormerDraft
      // The oldest versions knew only the person.
      const [person = "", organization = "", workspace = ""] = owner
        .replace(/ questions$/, "")
        .split(" ")
      const place = [person, organization, workspace] as const
      // Asked before the kinds are tried: the mark is in the owner here, and the name is taken
      // over as it is. With "nora tidewater studio questions" the last word was already cut off
      // above, so the place has its usual three parts.
      if (owner.endsWith(" questions")) {
        return [[...place, "answers", name, window], textOf(draft)]
      }
      // The first match wins, and the last pattern fits every name, so one is always found.
      // Replacing removes just what the pattern matched: "code loop session" leaves "session",
      // while a pattern that only looks ahead matches nothing and leaves "new task" whole.
      const [beginning, collection, convert] = kinds.find(([begins]) => begins.test(name))!
      return [[...place, collection, name.replace(beginning, ""), window], convert(draft)]
    }
  },
  {
    name: "skill-drafts",
    storeName: "drafts",
    // The parts of the owner are parted by commas here. The key had no window, so that part stays
    // empty.
    toEntry([owner = "", editorKey = ""], draft) {
      const [person = "", organization = "", workspace = ""] = owner.split(",")
      return [[person, organization, workspace, "skills", editorKey, ""], draft]
    }
  },
  {
    name: "file-drafts",
    storeName: "drafts",
    toEntry([owner = "", file = ""], draft) {
      const [person = "", organization = ""] = owner.split(",")
      return [[person, organization, "", "files", file, ""], draft]
    }
  },
  {
    name: "unsaved-agents",
    storeName: "changes",
    toEntry: ([owner, agentId = ""], changes) => [
      [...ofOrganization(owner), "agents", agentId, ""],
      changes
    ]
  },
  {
    name: "unsaved-knowledge",
    storeName: "texts",
    toEntry: ([owner, path = ""], text) => [[...ofOrganization(owner), "knowledge", path, ""], text]
  },
  {
    name: "unsaved-canvases",
    storeName: "texts",
    // The last piece is the window, and those before it become one name. From "chat", "report", 1
    // and "gone" comes the name ["chat","report",1] with the window "gone". As JSON the pieces
    // stay apart, and the number stays a number.
    toEntry: ([owner, ...place], text) => [
      [...ofOrganization(owner), "documents", JSON.stringify(place.slice(0, -1)), place.at(-1)!],
      text
    ]
  }
]

/** What somebody wrote for a session that something else had begun, by the organization and the person. */
const handoffName = /^(code-handoff \S+) (\S+ \S+)$/

type FormerEntry = readonly [key: EntryKey, value: unknown, changedAt: number]

/** Brings here what earlier versions have kept elsewhere. `doneKey` says in the same moment that it is here. */
export async function takeOverFormer(database: IDBDatabase, doneKey: string): Promise<void> {
  // Asked first, because opening a database that does not exist would create it.
  const known = new Set((await indexedDB.databases()).map(({ name }) => name))
  const former = formerDatabases.filter(({ name }) => known.has(name))
  // All reading ends before the transaction below begins: an IndexedDB transaction closes by
  // itself when it is left waiting without requests.
  const found = (await Promise.all(former.map(findFormer))).filter((each) => each !== null)
  const entries = [...found.flatMap((each) => each.entries), ...readHandoffs()]
  const transaction = database.transaction("entries", "readwrite")
  const store = transaction.objectStore("entries")
  for (const [key, value, changedAt] of entries) store.put({ value, changedAt, fileIds: [] }, key)
  store.put(true, doneKey)
  // The originals go only after this. Deleted earlier, they would be lost if the transaction
  // failed.
  await endOf(transaction)
  // Only those that were read. Nothing waits for the deletion, so a database can outlast this
  // function for a moment.
  for (const { name } of found) indexedDB.deleteDatabase(name)
  // Object.keys gives a list of its own, so removing items on the way skips none.
  for (const name of Object.keys(localStorage)) {
    if (handoffName.test(name)) localStorage.removeItem(name)
  }
}

/** Null for one that can't be read. It stays, and keeps nobody from writing something new. */
async function findFormer(former: FormerDatabase) {
  try {
    return { name: former.name, entries: await readFormer(former) }
  } catch (error) {
    captureException(error)
    return null
  }
}

async function readFormer({ name, storeName, toEntry }: FormerDatabase): Promise<FormerEntry[]> {
  const database = await openDatabase(name, (created) => created.createObjectStore(storeName))
  // Closed even when reading fails, since an open connection can block the deletion later.
  const [keys, values] = await readAll(database, storeName).finally(() => database.close())
  return keys.flatMap((key, index) => {
    const value = values[index]
    const { updatedAt = Date.now() } = value as Partial<FormerDraft>
    try {
      return [[...toEntry(key as string[], value), updatedAt] as const]
    } catch {
      // It is damaged, and nobody could have read it before either.
      return []
    }
  })
}

/**
 * Both requests belong to one transaction and answer in key order, so the key and the value at the
 * same index belong together.
 */
async function readAll(database: IDBDatabase, storeName: string) {
  const store = database.transaction(storeName).objectStore(storeName)
  return Promise.all([resultOf(store.getAllKeys()), resultOf<unknown[]>(store.getAll())])
}

const readHandoffs = (): FormerEntry[] =>
  Object.entries(localStorage).flatMap(([key, text]) => {
    // "code-handoff h tidewater nora" gives the name "code-handoff h" and the owner "tidewater
    // nora". Other keys of localStorage give no name and are left out.
    const [, name, owner] = handoffName.exec(key) ?? []
    return name === undefined
      ? []
      : [[[...ofOrganization(owner), "handoffs", name, ""], text, Date.now()] as const]
  })

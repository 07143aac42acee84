import type { KnowledgeBaseHandlers } from "#shared/service/knowledgeBase.ts"
import type { Account } from "../people/Account.ts"
import { findOne } from "./findOne.ts"

const common = { description: null, managedBy: null, readOnly: false, content: null }
const written = new Date("2026-10-12T09:00:00.000Z")

type Entry = ReturnType<KnowledgeBaseHandlers["readerNode"]>

const entries: Entry[] = [
  {
    ...common,
    type: "root",
    label: "Knowledge",
    path: [],
    absolutePath: "/",
    updatedAt: null
  },
  {
    ...common,
    type: "page",
    label: "Dairy",
    path: ["dairy"],
    absolutePath: "/dairy",
    updatedAt: written
  },
  {
    ...common,
    type: "file",
    label: "Cold room",
    path: ["dairy", "cold-room.md"],
    absolutePath: "/dairy/cold-room.md",
    updatedAt: written,
    content: "# Cold room\n\nSoft cheese stays below 8 °C. The log is read every morning.\n"
  },
  {
    ...common,
    type: "page",
    label: "Handbook",
    path: ["handbook"],
    absolutePath: "/handbook",
    updatedAt: written
  },
  {
    ...common,
    type: "file",
    label: "Who decides what",
    path: ["handbook", "decisions.md"],
    absolutePath: "/handbook/decisions.md",
    updatedAt: written,
    content: "# Who decides what\n\nPrices that we pay: Nora and one of the farmers.\n"
  }
]

const findEntry = (path: readonly string[]): Entry =>
  findOne(entries, (entry) => entry.path.join("/") === path.join("/"))

export const knowledgeBase = (account: Account): KnowledgeBaseHandlers => ({
  access: () => ({
    type:
      account.organization.settings.knowledgeBaseEnabled?.value === false
        ? "disabled_by_admin"
        : "enabled"
  }),
  listReaderEntries: () => entries,
  readerNode: findEntry,
  getReaderPresentation: (path) => ({
    title: findEntry(path).label,
    description: findEntry(path).description,
    breadcrumbs: path.map((_, depth) => {
      const { label, path: folder } = findEntry(path.slice(0, depth))
      return { label, path: folder }
    })
  })
})

import type { CloudData } from "../base/CloudData.ts"
import { assistant } from "./firstFiles.ts"
import { KnowledgeStore } from "./KnowledgeStore.ts"

/** What an answer writes into one document. */
export interface KnowledgeChange {
  /** Below the root. */
  readonly path: string
  readonly title: string
  readonly description?: string
  /** Gives the new text. Null stands for a document that is not there yet. */
  readonly change: (text: string | null) => string
}

export interface LearnedFile extends Pick<KnowledgeChange, "path" | "title"> {
  readonly before: string | null
  readonly after: string
}

/** Writes changes down as the assistant's own. Gives those that changed something. */
export function learn(
  own: CloudData,
  changes: readonly KnowledgeChange[],
  now: number
): readonly LearnedFile[] {
  if (changes.length === 0) return []
  const store = new KnowledgeStore(own, () => now)
  const known = new Map(store.files().map((file) => [file.path.join("/"), file]))
  const updatedAt = new Date(now)
  const learned = changes.flatMap(({ path, title, change }) => {
    const file = known.get(path)
    const before = (file && store.versionsOf(file)[0]?.content) ?? null
    const after = change(before)
    return file?.managedBy || after === before
      ? []
      : [{ path, title: file?.title ?? title, before, after }]
  })
  const descriptions = new Map(changes.map(({ path, description }) => [path, description ?? null]))
  const isNew = ({ before }: LearnedFile): boolean => before === null
  for (const { path, after } of learned.filter((file) => !isNew(file))) {
    store.write({ ...known.get(path)!, updatedAt }, assistant, after)
  }
  store.addAll(
    learned.filter(isNew).map(({ path, title, after: content }) => ({
      file: {
        path: path.split("/"),
        title,
        description: descriptions.get(path) ?? null,
        managedBy: null,
        updatedAt
      },
      content
    })),
    assistant
  )
  return learned
}

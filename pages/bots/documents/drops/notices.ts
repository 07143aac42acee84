/** What became of one file. */
export interface UploadOutcome {
  readonly kind: "uploaded" | "exists" | "too_large" | "hidden" | "unreadable" | "failed"
  readonly name: string
}

/** What the documents say after somebody has done something with them. `folder` is the name that people read. */
export type DocumentsNotice =
  | { readonly kind: "reading" | "moved" | "too_many" }
  | { readonly kind: "into_itself" | "folder_exists"; readonly name: string }
  | { readonly kind: "uploading"; readonly names: readonly string[]; readonly done: number }
  | { readonly kind: "uploaded"; readonly names: readonly string[]; readonly folder: string }
  | { readonly kind: "folder_created"; readonly name: string; readonly folder: string }
  | { readonly kind: "renamed"; readonly name: string; readonly to: string }
  | { readonly kind: "copied"; readonly name: string; readonly copy: string }
  | { readonly kind: "deleted" | "missing"; readonly name: string }
  | { readonly kind: "exists"; readonly name: string; readonly folder: string }
  | {
      readonly kind: "partly_uploaded"
      readonly added: number
      readonly total: number
      readonly folder: string
      readonly notAdded: readonly string[]
    }
  | { readonly kind: "too_large" | "hidden" | "unreadable" | "failed"; readonly name: string }
  | {
      readonly kind: "action_failed"
      readonly name: string
      readonly action: "copy" | "delete" | "download" | "move"
    }

/** The most names that a notice lists. */
export const NOT_ADDED_NAMES = 500

const passing: ReadonlySet<DocumentsNotice["kind"]> = new Set([
  "reading",
  "uploading",
  "uploaded",
  "moved",
  "folder_created",
  "renamed",
  "copied",
  "deleted"
])

/** Whether something did not go as it was asked. Such a notice stays until there is another one. */
export const isLastingNotice = ({ kind }: DocumentsNotice): boolean => !passing.has(kind)

export function uploadNotice(outcomes: readonly UploadOutcome[], folder: string): DocumentsNotice {
  const missing = outcomes.filter(({ kind }) => kind !== "uploaded")
  const added = outcomes.length - missing.length
  const [first] = missing
  if (!first) return { kind: "uploaded", names: outcomes.map(({ name }) => name), folder }
  if (added > 0) {
    const notAdded = missing.slice(0, NOT_ADDED_NAMES).map(({ name }) => name)
    return { kind: "partly_uploaded", added, total: outcomes.length, folder, notAdded }
  }
  const { kind, name } = first
  return kind === "exists" ? { kind, name, folder } : { kind: kind as "failed", name }
}

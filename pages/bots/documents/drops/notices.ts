/** What became of one file. */
export interface UploadOutcome {
  readonly kind: "uploaded" | "exists" | "too_large" | "hidden" | "unreadable" | "failed"
  readonly name: string
}

/** Nothing of an upload was stored. The notice says why for the first, and names the others. */
interface WithOthers {
  readonly notAdded?: readonly string[]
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
  | ({ readonly kind: "exists"; readonly name: string; readonly folder: string } & WithOthers)
  | {
      readonly kind: "partly_uploaded"
      readonly added: number
      readonly total: number
      readonly folder: string
      readonly notAdded: readonly string[]
    }
  | ({
      readonly kind: "too_large" | "hidden" | "unreadable" | "failed"
      readonly name: string
    } & WithOthers)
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
  const [first, ...others] = missing
  if (!first) return { kind: "uploaded", names: outcomes.map(({ name }) => name), folder }
  if (added > 0) {
    return {
      kind: "partly_uploaded",
      added,
      total: outcomes.length,
      folder,
      notAdded: namesOf(missing)
    }
  }
  const { kind, name } = first
  const refused = others.length > 0 ? { name, notAdded: namesOf(others) } : { name }
  return kind === "exists" ? { kind, folder, ...refused } : { kind: kind as "failed", ...refused }
}

const namesOf = (outcomes: readonly UploadOutcome[]): readonly string[] =>
  outcomes.slice(0, NOT_ADDED_NAMES).map(({ name }) => name)

import type { LibraryLevel, LibrarySharing } from "#shared/service/library.ts"
import type { PrincipalShare, ShareRelation, ShareSubject } from "../../../parts/sharing/index.ts"

/** Kinds that share with everybody of a workspace or an organization. */
export const BROAD_SHARE_TYPES: ReadonlySet<string> = new Set(["Workspace", "Org"])

export const SUBJECT_TYPE_TO_SHARE_TYPE: Readonly<Record<ShareSubject["type"], string>> = {
  user: "User",
  group: "Group",
  service_account: "ServiceAccount"
}

const SHARE_TYPE_TO_SUBJECT_TYPE: Readonly<Record<string, ShareSubject["type"]>> = {
  User: "user",
  Group: "group",
  ServiceAccount: "service_account"
}

const LIBRARY_ROLE_TO_RELATION: Readonly<Record<string, ShareRelation>> = {
  Viewer: "reader",
  Editor: "editor"
} satisfies Record<LibraryLevel, ShareRelation>

const levels: Readonly<Record<ShareRelation, LibraryLevel>> = {
  reader: "Viewer",
  editor: "Editor"
}

export const toLibraryLevel = (relation: ShareRelation): LibraryLevel => levels[relation]

/** What the sharing dialog lists of a share. Null for what it shows elsewhere, and for unknown roles. */
export function mapSharingToEntry(sharing: LibrarySharing): PrincipalShare | null {
  const { share_with_type: kind, share_with_uuid: id, role } = sharing
  if (BROAD_SHARE_TYPES.has(kind)) return null
  const subject = { type: SHARE_TYPE_TO_SUBJECT_TYPE[kind] ?? "user", id }
  const relation = LIBRARY_ROLE_TO_RELATION[role]
  if (relation) return { subject: { ...subject, relation }, relation }
  return role === "Owner" ? { subject, readOnly: true, isOwner: true } : null
}

/** What everybody in the workspace may do. */
export function getBroadRelation(sharings: readonly LibrarySharing[]): ShareRelation | null {
  const relations = sharings
    .filter(({ share_with_type: kind }) => BROAD_SHARE_TYPES.has(kind))
    .map(({ role }) => LIBRARY_ROLE_TO_RELATION[role] ?? "reader")
  return relations.includes("editor") ? "editor" : (relations[0] ?? null)
}

type Principal = Pick<LibrarySharing, "share_with_type" | "share_with_uuid">

export const isSamePrincipal = (a: Principal, b: Principal): boolean =>
  a.share_with_type === b.share_with_type && a.share_with_uuid === b.share_with_uuid

/** Whoever is given something has that alone, whatever it was before, and stays in place. */
export function withGranted(
  sharings: readonly LibrarySharing[],
  granted: LibrarySharing
): readonly LibrarySharing[] {
  return sharings.some((sharing) => isSamePrincipal(sharing, granted))
    ? sharings.map((sharing) => (isSamePrincipal(sharing, granted) ? granted : sharing))
    : [...sharings, granted]
}

/*
 * Keeps the libraries of a workspace as one list in the account's shared data, and decides what
 * the account's person may do with each. `roleIn` works out the role, and `all` and `find` rest on
 * it, so a library in which the person has no role seems not to exist. Changes replace the list as
 * a whole. `grant` and `revoke` ask for the owner's role themselves, whereas `change` and `remove`
 * count on a caller who has checked the role that the step needs.
 */
import { TRPCError } from "@trpc/server"
import type {
  Library,
  LibraryLevel,
  LibraryPrincipal,
  LibraryRole,
  LibrarySharing,
  LibraryType
} from "#shared/service/library.ts"
import type { CloudData } from "../base/CloudData.ts"
import { Projects } from "../chats/Projects.ts"
import type { Account } from "../people/Account.ts"
import { groups } from "../people/groups.ts"
import { firstLibraries } from "./firstLibraries.ts"

interface Share {
  /** "User", "Group", "ServiceAccount", "Workspace" or "Org". */
  readonly type: string
  readonly id: string
  readonly level: LibraryLevel
}

export interface StoredLibrary extends Pick<Library, "id" | "name" | "description"> {
  readonly type: LibraryType
  /** Null for one of the workspace. */
  readonly ownerId: string | null
  /** Whose files it holds. */
  readonly projectId: string | null
  /**
   * Holds a subject once, as `grant` replaces its earlier share. The owner is not among them.
   */
  readonly shares: readonly Share[]
  readonly updatedAt: number
}

/** The strongest last. */
const roles: readonly LibraryRole[] = ["Viewer", "Editor", "Owner"]

/** The open workspace's libraries, and what the person may do with them. */
export class LibraryStore {
  readonly #account: Account
  readonly #now: () => number

  constructor(account: Account, now: () => number) {
    this.#account = account
    this.#now = now
  }

  get data(): CloudData {
    return this.#account.shared.within("libraries")
  }

  /** Those that the person may read, the one that has changed last first. */
  get all(): readonly StoredLibrary[] {
    return this.#stored
      .filter((library) => this.roleIn(library) !== null)
      .toSorted((a, b) => b.updatedAt - a.updatedAt)
  }

  /** Refuses whoever may do less with it than that. */
  find(id: string, needed: LibraryRole = "Viewer"): StoredLibrary {
    const library = this.#stored.find((library) => library.id === id)
    const role = library && this.roleIn(library)
    // One answer for a missing library and for a hidden one, so nobody learns from it that the
    // library exists.
    if (!library || !role) throw new TRPCError({ code: "NOT_FOUND" })
    // Compares places in `roles`: an editor (1) who needs to be an owner (2) is refused, while an
    // owner passes for an editor.
    if (roles.indexOf(role) < roles.indexOf(needed)) throw new TRPCError({ code: "FORBIDDEN" })
    return library
  }

  /** The same one again, when it is made twice. */
  add(
    library: Pick<StoredLibrary, "id" | "name" | "description"> & Partial<StoredLibrary>
  ): StoredLibrary {
    // Searches all stored libraries, not only the visible ones. Whoever reuses the id of somebody
    // else's library is refused by `find` instead of making a second one under it.
    const known = this.#stored.find(({ id }) => id === library.id)
    if (known) return this.find(known.id, "Owner")
    // What the caller gives comes last and so wins over these defaults, for instance the
    // `projectId` of a project's library.
    const added: StoredLibrary = {
      type: "user",
      ownerId: this.#account.person.id,
      projectId: null,
      shares: [],
      updatedAt: this.#now(),
      ...library
    }
    this.#keep([...this.#stored, added])
    return added
  }

  change(id: string, change: Partial<StoredLibrary> = {}): StoredLibrary {
    // Without a `change` this only renews the time, which moves the library to the front of `all`;
    // `LibraryDocuments` uses it so after changing documents.
    const changed = { ...this.find(id), updatedAt: this.#now(), ...change }
    this.#keep(this.#stored.map((library) => (library.id === id ? changed : library)))
    return changed
  }

  remove(id: string): void {
    this.#keep(this.#stored.filter((library) => library.id !== id))
  }

  grant({ level, ...principal }: LibraryPrincipal & { readonly level: LibraryLevel }): void {
    const { id, shares } = this.find(principal.libraryId, "Owner")
    const share = toShare(principal)
    // Removes the subject's old share before adding the new one: raising a group from "Viewer" to
    // "Editor" leaves one share, not two.
    this.change(id, { shares: [...shares.filter(isNot(share)), { ...share, level }] })
  }

  revoke(principal: LibraryPrincipal): void {
    const { id, shares } = this.find(principal.libraryId, "Owner")
    // Revoking what was never granted leaves the shares as they are, but still renews the
    // library's time.
    this.change(id, { shares: shares.filter(isNot(toShare(principal))) })
  }

  listSharing(libraryId: string): readonly LibrarySharing[] {
    const { ownerId, shares } = this.find(libraryId)
    // The owner is kept apart from the shares, and so gets a row here. A library of the workspace
    // has no such row.
    const owner = ownerId === null ? [] : [{ type: "User", id: ownerId, level: "Owner" }]
    return [...owner, ...shares].map(({ type, id, level }) => ({
      library_id: libraryId,
      user_id: type === "User" ? id : null,
      org_id: this.#account.workspace.id,
      share_with_type: type,
      share_with_uuid: id,
      role: level
    }))
  }

  toRecord(library: StoredLibrary, documentsCount: number): Library {
    const { id, name, description, ownerId, shares, updatedAt } = library
    const { workspace, colleagues } = this.#account
    const owner = colleagues.find((person) => person.id === ownerId)
    const levelOf = (type: string) => shares.find((share) => share.type === type)?.level ?? null
    // With an owner and two shares of type "User" the count of members is 3. A group makes the
    // scope "shared" as well, but adds nothing to that count.
    const users = shares.filter(({ type }) => type === "User").length
    const isBroad = levelOf("Workspace") !== null || levelOf("Org") !== null
    return {
      id,
      name,
      description,
      owner_type: ownerId === null ? "Workspace" : "User",
      owner_id: ownerId ?? workspace.id,
      owner: { name: owner?.name ?? "", email: owner?.email ?? "" },
      sharing_scope: isBroad ? "workspace" : shares.length > 0 ? "shared" : "private",
      explicit_user_members_count: users + (ownerId === null ? 0 : 1),
      org_sharing_role: levelOf("Org"),
      workspace_sharing_role: levelOf("Workspace"),
      role: this.roleIn(library) ?? "Viewer",
      documents_count: documentsCount,
      updated_at: new Date(updatedAt)
    }
  }

  /** Null for whoever may not know of the library. */
  roleIn({ ownerId, projectId, shares }: StoredLibrary): LibraryRole | null {
    const { person, organization } = this.#account
    // For a project's library the shares do not matter: whoever has the project among their own is
    // an owner, and to others it stays hidden.
    if (projectId !== null) {
      return new Projects(this.#account).all.some(({ id }) => id === projectId) ? "Owner" : null
    }
    const isAdmin = person.roles[organization.id] === "admin"
    // A library of the workspace has no owner of its own, so the organization's admins take that
    // part.
    if (ownerId === person.id || (ownerId === null && isAdmin)) return "Owner"
    const given = shares.filter(({ type, id }) => {
      // These two reach everybody in the workspace, so the id is not compared. What is neither of
      // them nor a user is looked up among the groups below.
      if (type === "Workspace" || type === "Org") return true
      if (type === "User") return id === person.id
      return groups.some((group) => group.id === id && group.memberIds.includes(person.id))
    })
    // The strongest share wins: "Viewer" through the workspace and "Editor" through a group make
    // an editor. Without a fitting share the result is null.
    return given.some(({ level }) => level === "Editor") ? "Editor" : (given[0]?.level ?? null)
  }

  get #stored(): readonly StoredLibrary[] {
    const { workspace } = this.#account
    // The first libraries serve as the list until `#keep` writes one. Everybody in the workspace
    // may view them, except those of projects, which need no shares because `roleIn` goes by the
    // project.
    return this.data.read<readonly StoredLibrary[]>(
      "list",
      firstLibraries.map(({ id, name, description, projectId = null }) => ({
        id,
        name,
        description,
        type: projectId === null ? "user" : "project",
        ownerId: null,
        projectId,
        shares:
          projectId === null ? [{ type: "Workspace", id: workspace.id, level: "Viewer" }] : [],
        updatedAt: Date.UTC(2026, 3, 14)
      }))
    )
  }

  #keep(libraries: readonly StoredLibrary[]): void {
    this.data.write("list", libraries)
  }
}

type Subject = Pick<Share, "type" | "id">

function toShare({ shareWithType: type, userId, shareWithUuid }: LibraryPrincipal): Subject {
  const id = type === "User" ? userId : shareWithUuid
  // The id that belongs to the type has to be there: a "User" with only a `shareWithUuid` is
  // refused.
  if (id === null) throw new TRPCError({ code: "BAD_REQUEST" })
  return { type, id }
}

/**
 * Makes the test for `filter`: a share stays as soon as its type or its id differs, so a user and
 * a group with equal ids are told apart.
 */
const isNot =
  ({ type, id }: Subject) =>
  (share: Subject): boolean =>
    share.type !== type || share.id !== id

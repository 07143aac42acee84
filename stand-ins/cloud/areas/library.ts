import type { Library, LibraryHandlers } from "#shared/service/library.ts"
import type { Account } from "../people/Account.ts"
import { findOne } from "./findOne.ts"

export const library = (account: Account): LibraryHandlers => {
  const list = (): readonly Library[] => [
    {
      id: "11b7a7e5-0000-4000-8000-000000000001",
      name: "Recipes and limits",
      description: "What the dairy may make, and how warm",
      owner_type: "Workspace",
      owner_id: account.workspace.id,
      owner: { name: account.person.name, email: account.person.email },
      sharing_scope: "workspace",
      explicit_user_members_count: 0,
      org_sharing_role: null,
      workspace_sharing_role: "Viewer"
    }
  ]
  const get = (id: string) => findOne(list(), (library) => library.id === id)
  return {
    get,
    project(id) {
      get(id)
      return null
    }
  }
}

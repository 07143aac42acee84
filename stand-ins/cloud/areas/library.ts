import { randomUUID } from "node:crypto"
import { MAX_UPLOAD_ATTACHMENT_SIZE_BYTES } from "#shared/records/chat-files/index.ts"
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
    },
    ...account.own.read<readonly Library[]>("libraries", [])
  ]
  const get = (id: string) => findOne(list(), (library) => library.id === id)
  return {
    all: () => ({ data: list() }),
    get,
    project(id) {
      get(id)
      return null
    },
    getSupportedFiletypes: () => ({
      accepted_types: {
        "application/pdf": "pdf",
        "application/vnd.openxmlformats-officedocument.wordprocessingml.document": "docx",
        "text/csv": "csv",
        "text/markdown": "md",
        "text/plain": "txt"
      },
      max_file_size_bytes: MAX_UPLOAD_ATTACHMENT_SIZE_BYTES
    }),
    async encapsulateFileInLibrary(file) {
      const library: Library = {
        id: randomUUID(),
        name: file.name,
        description: null,
        owner_type: "User",
        owner_id: account.person.id,
        owner: { name: account.person.name, email: account.person.email },
        explicit_user_members_count: 0,
        org_sharing_role: null,
        workspace_sharing_role: null
      }
      const documentId = randomUUID()
      account.own.writeBytes(`libraries/${library.id}/${documentId}`, await file.bytes())
      account.own.write("libraries", [
        ...account.own.read<readonly Library[]>("libraries", []),
        library
      ])
      return { libraryId: library.id, libraryName: file.name, visibility: "private", documentId }
    }
  }
}

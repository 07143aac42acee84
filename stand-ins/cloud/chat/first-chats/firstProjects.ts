/*
 * Gives a workspace the projects that it starts with: two with fixed ids for the first workspace
 * of the first organization, and an empty list for any other id or where no organization exists.
 */
import type { Project } from "#shared/service/project.ts"
import { organizations } from "../../people/organizations.ts"

export const projectIds = {
  "spring catalogue": "7d1a0c52-0000-4000-8000-000000000001",
  "new shop": "7d1a0c52-0000-4000-8000-000000000002"
}

const common = { productType: "work", crossChatContextEnabled: true } as const

/** Only the first workspace has some from the beginning. */
export const firstProjects = (workspaceId: string): readonly Project[] =>
  workspaceId === organizations[0]?.workspaces[0]?.id
    ? [
        { ...common, id: projectIds["spring catalogue"], name: "Spring catalogue" },
        { ...common, id: projectIds["new shop"], name: "The new shop" }
      ]
    : []

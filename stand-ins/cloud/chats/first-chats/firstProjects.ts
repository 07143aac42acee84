/*
 * Gives the first person two projects in the first workspace, and an empty list for anybody or
 * anywhere else.
 */
import type { Project } from "#shared/service/project.ts"
import { organizations } from "../../people/organizations.ts"
import { firstPeople } from "../../people/People.ts"

/**
 * The keys are the names a FirstChat may carry as its project. firstChatsOf looks its projectId up
 * here, so chats and projects meet by the same id.
 */
export const projectIds = {
  "spring catalogue": "7d1a0c52-0000-4000-8000-000000000001",
  "new shop": "7d1a0c52-0000-4000-8000-000000000002"
}

const common = { productType: "work", crossChatContextEnabled: true } as const

/** Only the person who is there first has some from the beginning, in the first workspace. */
export const firstProjects = (personId: string, workspaceId: string): readonly Project[] =>
  personId === firstPeople[0].id && workspaceId === organizations[0]?.workspaces[0]?.id
    ? [
        {
          ...common,
          id: projectIds["spring catalogue"],
          name: "Spring catalogue",
          icon: ":wedge:"
        },
        { ...common, id: projectIds["new shop"], name: "The new shop", icon: null }
      ]
    : []

import type { AppProvidedToolGroup } from "./catalog.ts"

/** A name with nothing in it that models cannot write. Two names that become the same are one. */
export const toSafeToolIdentifier = (name: string): string => name.replace(/[^\w-]+/g, "_")

/** The name by which the model calls a tool. */
export const getAppProvidedToolTaskName = (groupName: string, toolName: string): string =>
  `${toSafeToolIdentifier(groupName)}__${toSafeToolIdentifier(toolName)}`

export const listTaskNames = (
  groups: readonly Pick<AppProvidedToolGroup, "name" | "tools">[]
): readonly string[] =>
  groups.flatMap(({ name, tools }) =>
    tools.map((tool) => getAppProvidedToolTaskName(name, tool.name))
  )

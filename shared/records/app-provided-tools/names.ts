/** A name with nothing in it that models cannot write. Two names that become the same are one. */
export const toSafeToolIdentifier = (name: string): string => name.replace(/[^\w-]+/g, "_")

/** The name by which the model calls a tool. */
export const getAppProvidedToolTaskName = (groupName: string, toolName: string): string =>
  `${toSafeToolIdentifier(groupName)}__${toSafeToolIdentifier(toolName)}`

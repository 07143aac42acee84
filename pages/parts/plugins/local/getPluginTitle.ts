/** What people read for a plugin: the name that its author has given it, or else its short one. */
export const getPluginTitle = ({
  displayName,
  name
}: {
  readonly displayName: string
  readonly name: string
}): string => displayName.trim() || name

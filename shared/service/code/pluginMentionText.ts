/** A plugin named in a message, where only text can stand. */
export const pluginMentionText = ({ displayName }: { readonly displayName: string }): string =>
  `@${displayName}`

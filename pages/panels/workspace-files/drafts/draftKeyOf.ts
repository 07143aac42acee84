/** The same for all sessions that work in a folder. */
export const draftKeyOf = (file: {
  readonly workspaceKey: string
  readonly path: string
}): string => JSON.stringify([file.workspaceKey, file.path])

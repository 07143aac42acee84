/** How far the assistant may read, from the narrowest to the widest. */
export const READ_SCOPES = {
  authorizedFolders: "authorized_folders",
  homeAndAuthorizedFolders: "home_and_authorized_folders",
  wholeComputer: "whole_computer"
} as const
export type ReadScope = (typeof READ_SCOPES)[keyof typeof READ_SCOPES]

const fromNarrowest: readonly ReadScope[] = Object.values(READ_SCOPES)

export function narrowReadScope(left: ReadScope, right: ReadScope): ReadScope {
  return fromNarrowest.indexOf(left) < fromNarrowest.indexOf(right) ? left : right
}

/** The scopes that lie within the widest one. */
export function listReadScopesUpTo(maximum: ReadScope): readonly ReadScope[] {
  return fromNarrowest.filter((scope) => narrowReadScope(scope, maximum) === scope)
}

/** How far the assistant may read, from the narrowest to the widest. */
export const READ_SCOPES = {
  authorizedFolders: "authorized_folders",
  homeAndAuthorizedFolders: "home_and_authorized_folders",
  wholeComputer: "whole_computer"
} as const
export type ReadScope = (typeof READ_SCOPES)[keyof typeof READ_SCOPES]

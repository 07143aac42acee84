import { isEqual } from "#shared/helpers/state-patch/isEqual.ts"

export interface LibrarySelection {
  readonly isDocumentLibraryEnabled: boolean
  /** Until they are there, nobody can tell a library that was left out from one that is on its way. */
  readonly areLibrariesLoaded: boolean
  /** What is chosen now. */
  readonly selection: readonly string[]
  /** What the agent has. */
  readonly libraries: readonly string[]
}

/** Whether the agent takes the libraries that are chosen. */
export const shouldSyncAgentLibraries = ({
  isDocumentLibraryEnabled,
  areLibrariesLoaded,
  selection,
  libraries
}: LibrarySelection): boolean =>
  isDocumentLibraryEnabled && areLibrariesLoaded && !isEqual(selection, libraries)

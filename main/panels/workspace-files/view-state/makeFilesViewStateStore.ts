import { createFilesViewState, FilesViewState } from "#shared/desktop/modules/index.ts"
import { makeViewStateStore } from "../../modules/index.ts"

/** How the tree of a folder was left. */
export const makeFilesViewStateStore = makeViewStateStore(FilesViewState, createFilesViewState)

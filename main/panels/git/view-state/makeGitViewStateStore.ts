import { createGitViewState, GitViewState } from "#shared/desktop/modules/index.ts"
import { makeViewStateStore } from "../../modules/index.ts"

/** How the changes of a folder were looked at. */
export const makeGitViewStateStore = makeViewStateStore(GitViewState, createGitViewState)

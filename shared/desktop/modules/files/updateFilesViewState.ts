import { foldersAbove } from "#shared/helpers/values/foldersAbove.ts"
import type { FilesViewState, FilesViewUpdate, ScrollPosition } from "./FilesViewState.ts"

/**
 * The state after an update, or the very same one when nothing changes. The pane and the main process both
 * keep the state, and both change it with this.
 */
export function updateFilesViewState(
  state: FilesViewState,
  update: FilesViewUpdate
): FilesViewState {
  const { expandedPaths, selectedPaths, preferredTreeWidthRem, treeScroll } = state
  if ("paths" in update) {
    const { paths } = update
    return samePaths(paths, selectedPaths) ? state : { ...state, selectedPaths: paths }
  }
  if ("widthRem" in update) {
    const { widthRem } = update
    return widthRem === preferredTreeWidthRem
      ? state
      : { ...state, preferredTreeWidthRem: widthRem }
  }
  if ("position" in update) {
    const { position } = update
    return samePosition(position, treeScroll) ? state : { ...state, treeScroll: position }
  }
  const { path, expanded } = update
  if (expandedPaths.includes(path) === expanded) return state
  return {
    ...state,
    expandedPaths: expanded
      ? [...expandedPaths, path]
      : expandedPaths.filter((other) => other !== path)
  }
}

/** Opens the folders above a path and selects it alone. */
export function revealPathInFilesViewState(state: FilesViewState, path: string): FilesViewState {
  const closed = foldersAbove(path).filter((folder) => !state.expandedPaths.includes(folder))
  if (closed.length === 0 && samePaths(state.selectedPaths, [path])) return state
  return { ...state, expandedPaths: [...state.expandedPaths, ...closed], selectedPaths: [path] }
}

const samePaths = (left: readonly string[], right: readonly string[]): boolean =>
  left.length === right.length && left.every((path, index) => path === right[index])

const samePosition = (left: ScrollPosition, right: ScrollPosition): boolean =>
  left.top === right.top && left.left === right.left

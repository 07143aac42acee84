import { useState } from "react"
import type { ChangeSelection } from "../changes/ChangeSelection.ts"
import type { GitRuntime } from "../GitRuntime.ts"

/** How the changes of a folder were left. A hidden tab draws nothing, and comes back as it was. */
export interface PanelMemory {
  /** Undefined until somebody has chosen; null when nothing is chosen any more. */
  selection?: ChangeSelection | null | undefined
  /** The same where branches are compared. */
  comparedPath?: string | null | undefined
  /** By group, the folders that were closed. */
  closedFolders: ReadonlySet<string>
  treeWidth?: number | undefined
  /** By what is shown, where the text was scrolled to. */
  readonly scrolls: Map<string, { readonly top: number; readonly left: number }>
}

const memories = new WeakMap<GitRuntime, Map<string, PanelMemory>>()

export function getPanelMemory(rpc: GitRuntime, workspaceKey: string): PanelMemory {
  const known = memories.get(rpc) ?? new Map<string, PanelMemory>()
  memories.set(rpc, known)
  const memory = known.get(workspaceKey) ?? { closedFolders: new Set(), scrolls: new Map() }
  known.set(workspaceKey, memory)
  return memory
}

type Remembered = Exclude<keyof PanelMemory, "scrolls">

/** State that outlives the view. */
export function useRemembered<Key extends Remembered>(memory: PanelMemory, key: Key) {
  const [value, setValue] = useState(() => memory[key])
  const change = (next: PanelMemory[Key]) => {
    Object.assign(memory, { [key]: next })
    setValue(() => next)
  }
  return [value, change] as const
}

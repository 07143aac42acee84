import { createContext, use } from "react"
import type { Memory } from "#shared/service/memories.ts"

export interface MemoriesTableState {
  readonly selection: ReadonlySet<string>
  readonly select: (ids: readonly string[], isSelected: boolean) => void
  readonly onEdit?: ((memory: Memory) => void) | undefined
  /** Asks first. Absent where nothing can be deleted. */
  readonly askToDelete?: ((ids: readonly string[]) => void) | undefined
}

export const MemoriesTableContext = createContext<MemoriesTableState>({
  selection: new Set(),
  select() {}
})

export const useMemoriesTable = (): MemoriesTableState => use(MemoriesTableContext)

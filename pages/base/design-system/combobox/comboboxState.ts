import { createContext, type RefObject } from "react"

/** One value, where the empty text means that nothing is chosen, or a list of values. */
export type ComboboxSelection =
  | {
      readonly multiple: false
      readonly value: string
      readonly setValue: (value: string) => void
    }
  | {
      readonly multiple: true
      readonly value: readonly string[]
      readonly setValue: (value: readonly string[]) => void
    }

export interface ComboboxState {
  readonly selection: ComboboxSelection
  readonly open: boolean
  readonly setOpen: (open: boolean) => void
  /** Choices for the current search are on their way: those that show belong to another search. */
  readonly isSearchLoading: boolean
  /** Set once a single value is chosen: further events of the same choice change nothing. */
  readonly selectGuard: RefObject<boolean>
}

export const ComboboxContext = createContext<ComboboxState | null>(null)

export function isSelected({ multiple, value }: ComboboxSelection, item: string): boolean {
  return multiple ? value.includes(item) : value === item
}

/** Chooses an item, or takes the choice back. Returns whether it did. */
export function selectItem(state: ComboboxState, item: string): boolean {
  const { selection, selectGuard } = state
  if (!state.open || state.isSearchLoading || selectGuard.current) return false
  const wasSelected = isSelected(selection, item)
  if (selection.multiple) {
    const others = selection.value.filter((value) => value !== item)
    selection.setValue(wasSelected ? others : [...selection.value, item])
  } else {
    selectGuard.current = true
    selection.setValue(wasSelected ? "" : item)
    state.setOpen(false)
  }
  return true
}

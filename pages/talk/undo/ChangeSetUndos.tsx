import { createContext, useContext, type ReactNode } from "react"
import type { UndoResult, UndoRow } from "#shared/desktop/computer-access/UndoRow.ts"

/** What the assistant did to people's files in a chat, and how it is taken back. */
export interface ChangeSetUndos {
  /** By the id of the tool call, in the order of the changes. */
  readonly statuses: ReadonlyMap<string, UndoRow>
  /** Null when the desktop refuses. */
  readonly undo: (toolCallId: string) => Promise<UndoResult | null>
}

const ChangeSetUndosContext = createContext<ChangeSetUndos | null>(null)

export interface ChangeSetUndosProviderProps {
  readonly value: ChangeSetUndos | null
  readonly children: ReactNode
}

export const ChangeSetUndosProvider = ({ value, children }: ChangeSetUndosProviderProps) => (
  <ChangeSetUndosContext value={value}>{children}</ChangeSetUndosContext>
)

/** Null where nothing can be taken back. */
export const useChatChangeSetUndos = (): ChangeSetUndos | null => useContext(ChangeSetUndosContext)

import {
  createContext,
  useContext,
  useMemo,
  useState,
  type Dispatch,
  type ReactNode,
  type SetStateAction
} from "react"

interface ReactionPrompt {
  /** Of the answer whose reader is asked what was wrong with it. */
  readonly promptKey: string | null
  readonly setPromptKey: Dispatch<SetStateAction<string | null>>
}

const ReactionPromptContext = createContext<ReactionPrompt>({
  promptKey: null,
  setPromptKey: () => {}
})

/** Stands around a chat: it asks about one answer at a time. */
export function ReactionPromptProvider({ children }: { readonly children: ReactNode }) {
  const [promptKey, setPromptKey] = useState<string | null>(null)
  const value = useMemo(() => ({ promptKey, setPromptKey }), [promptKey])
  return <ReactionPromptContext value={value}>{children}</ReactionPromptContext>
}

export const useReactionPrompt = (): ReactionPrompt => useContext(ReactionPromptContext)

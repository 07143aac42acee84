import { createContext, useContext, type ReactNode } from "react"
import type { ContentChunk, MessageReference } from "#shared/records/chat/index.ts"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { getReferenceContexts } from "./getReferenceContexts.ts"

type GetReferenceContext = (contentChunkIndex: number) => string | undefined

const ReferenceContextsContext = createContext<GetReferenceContext>(() => undefined)

interface ReferenceContextsProviderProps {
  /** As the text was made from them. */
  readonly contentChunks: readonly ContentChunk[]
  readonly references: readonly MessageReference[] | null
  readonly children: ReactNode
}

/** The texts before the citations below. They are looked up when somebody wants to see a source. */
export function ReferenceContextsProvider({
  contentChunks,
  references,
  children
}: ReferenceContextsProviderProps) {
  const getContext = useSivoStableCallback((contentChunkIndex: number) =>
    getReferenceContexts(contentChunks, references).get(contentChunkIndex)
  )
  return <ReferenceContextsContext value={getContext}>{children}</ReferenceContextsContext>
}

export const useGetReferenceContext = (): GetReferenceContext =>
  useContext(ReferenceContextsContext)

import { createContext, useContext, useMemo, type ReactNode } from "react"
import type { ContentChunk } from "#shared/records/chat/index.ts"
import { useSivoStructuralSharing } from "../../../base/design-system/index.ts"
import {
  buildSpecialUriContentChunkRegistry,
  isSpecialUriContentChunk,
  type SpecialUriContentChunk
} from "./specialUriContentChunks.ts"

type RenderSpecialUriContentChunk = (chunk: SpecialUriContentChunk) => ReactNode

interface SpecialUriContext {
  readonly resolveSpecialUri: (href: string) => SpecialUriContentChunk | undefined
  readonly renderChunk: RenderSpecialUriContentChunk
}

const SpecialUriContentChunkContext = createContext<SpecialUriContext>({
  resolveSpecialUri: () => undefined,
  renderChunk: () => null
})

interface SpecialUriContentChunkProviderProps {
  /** All of the message. */
  readonly chunks: readonly ContentChunk[]
  /** Keep the same function. */
  readonly renderChunk: RenderSpecialUriContentChunk
  readonly children: ReactNode
}

/** Lets the text below place what stands beside it. */
export function SpecialUriContentChunkProvider({
  chunks,
  renderChunk,
  children
}: SpecialUriContentChunkProviderProps) {
  // The text grows, and they stay: only a change of theirs draws the links again.
  const placed = useSivoStructuralSharing(chunks.filter(isSpecialUriContentChunk))
  const context = useMemo(() => {
    const registry = buildSpecialUriContentChunkRegistry(placed)
    return { resolveSpecialUri: (href: string) => registry.get(href), renderChunk }
  }, [placed, renderChunk])
  return <SpecialUriContentChunkContext value={context}>{children}</SpecialUriContentChunkContext>
}

/** What an address in the text stands for, when it is part of the message. */
export function useSpecialUriContentChunk(
  href: string | undefined
): SpecialUriContentChunk | undefined {
  const { resolveSpecialUri } = useContext(SpecialUriContentChunkContext)
  return href === undefined ? undefined : resolveSpecialUri(href.trim())
}

export const useRenderSpecialUriContentChunk = (): RenderSpecialUriContentChunk =>
  useContext(SpecialUriContentChunkContext).renderChunk

export function SpecialUriContentChunkRendererInternal({
  chunk
}: {
  readonly chunk: SpecialUriContentChunk
}) {
  return useRenderSpecialUriContentChunk()(chunk)
}

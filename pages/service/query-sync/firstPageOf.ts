import type { InfiniteData } from "@tanstack/react-query"

/** The part of a long list that windows share; null for any other data. */
export function firstPageOf(data: unknown): InfiniteData<unknown> | null {
  const { pages, pageParams } = (data ?? {}) as Partial<InfiniteData<unknown>>
  if (!Array.isArray(pages) || !Array.isArray(pageParams) || pages.length === 0) return null
  return { pages: pages.slice(0, 1), pageParams: pageParams.slice(0, 1) }
}

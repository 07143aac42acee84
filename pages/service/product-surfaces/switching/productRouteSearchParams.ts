import type { ProductType } from "#shared/records/chat/kinds.ts"

export type ProductRouteSearchParams =
  | URLSearchParams
  | Readonly<Record<string, string | readonly string[] | null | undefined>>

/** The query, without a question mark. */
export function formatProductRouteSearchParams(searchParams: ProductRouteSearchParams): string {
  if (searchParams instanceof URLSearchParams) return searchParams.toString()
  const entries = Object.entries(searchParams).flatMap(([name, value]) =>
    (typeof value === "string" ? [value] : (value ?? [])).map((text) => [name, text])
  )
  return new URLSearchParams(entries).toString()
}

/** Where a new chat of the product begins. */
export const getProductChatRouteWithSearchParams = ({
  productType,
  searchParams
}: {
  readonly productType: ProductType
  readonly searchParams: ProductRouteSearchParams
}): string => withQuery(`/${productType}`, formatProductRouteSearchParams(searchParams))

/** `query` with or without its question mark. */
export function withQuery(pathname: string, query: string): string {
  const text = query.replace(/^\?/, "")
  return text ? `${pathname}?${text}` : pathname
}

import { getProductChatRouteWithSearchParams } from "../../../service/navigation/index.ts"
import { useStartChatProductType } from "../../../service/product-surfaces/index.ts"

export interface DocumentPlace {
  readonly libraryId: string
  readonly documentId: string
}

/** Where a new chat begins that has the document along. Null for whoever may not chat. */
export function useStartChatWithDocumentHref({
  libraryId,
  documentId
}: DocumentPlace): string | null {
  const productType = useStartChatProductType()
  if (!productType) return null
  const search = { library: libraryId, document: documentId }
  return getProductChatRouteWithSearchParams(productType, search)
}

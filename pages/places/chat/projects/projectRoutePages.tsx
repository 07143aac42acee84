import { PRODUCT_TYPES } from "#shared/records/chat/index.ts"
import { ProductProjectRoute } from "./ProductProjectRoute.tsx"

export const ChatProjectRoutePage = () => <ProductProjectRoute productType={PRODUCT_TYPES.CHAT} />
export const WorkProjectRoutePage = () => <ProductProjectRoute productType={PRODUCT_TYPES.WORK} />

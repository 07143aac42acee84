/*
 * Picks the logo that stands for a product.
 */
import { SivoCustomColorLogo, SivoOskaCodeLogo } from "../../../base/design-system/index.ts"

export interface ProductMarkProps {
  /** "code", or any other product. */
  readonly product: string
  readonly inMenu?: boolean
}

export function ProductMark({ product, inMenu = false }: ProductMarkProps) {
  // Only the width is set, a little smaller in menus; the height follows.
  const className = inMenu ? "h-auto w-5" : "h-auto w-6"
  if (product === "code") return <SivoOskaCodeLogo aria-hidden className={className} />
  // Unknown names end up here too, without an error.
  return <SivoCustomColorLogo color="text-brand" className={className} />
}

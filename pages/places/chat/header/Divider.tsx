import { SivoTypographySpan } from "../../../base/design-system/index.ts"

/** Between the steps of the way to what the page shows. */
export const Divider = ({ className }: { readonly className?: string }) => (
  <SivoTypographySpan aria-hidden variant="subtle" size="sm" weight="medium" className={className}>
    /
  </SivoTypographySpan>
)

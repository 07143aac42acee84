import { SivoFlex, SivoTypographyP } from "../../../../base/design-system/index.ts"

/** At the bottom of a card that can't show its document. */
export const InlineCanvaUnavailableFooter = ({ message }: { readonly message: string }) => (
  <SivoFlex justifyContent="center" className="w-full border-t border-default px-4 py-3">
    <SivoTypographyP size="sm" variant="subtle" className="text-center text-balance">
      {message}
    </SivoTypographyP>
  </SivoFlex>
)

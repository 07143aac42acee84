import type { ReactNode } from "react"
import { SivoFlex, SivoTypographyH3, SivoTypographyH4 } from "../../base/design-system/index.ts"

interface HeadingProps {
  /** Only assistive technology has it: the eye sees what follows. */
  readonly isReadOnly?: boolean
  readonly children: ReactNode
}

export const Title = ({ isReadOnly = false, children }: HeadingProps) => (
  <SivoTypographyH3 size="lg" weight="semibold" className={isReadOnly ? "sr-only" : undefined}>
    {children}
  </SivoTypographyH3>
)

export const Subtitle = ({ isReadOnly = false, children }: HeadingProps) => (
  <SivoTypographyH4 weight="semibold" className={isReadOnly ? "sr-only" : "text-ui-sm text-brand"}>
    {children}
  </SivoTypographyH4>
)

/** What belongs together, below each other. */
export const Group = ({ children }: { readonly children: ReactNode }) => (
  <SivoFlex as="section" direction="column" gap={2}>
    {children}
  </SivoFlex>
)

/** All groups of the page. */
export const Content = ({ children }: { readonly children: ReactNode }) => (
  <SivoFlex direction="column" gap={6}>
    {children}
  </SivoFlex>
)

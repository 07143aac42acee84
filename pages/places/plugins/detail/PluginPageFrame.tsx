import type { ReactNode } from "react"
import { PageLayout, SivoTypographyP } from "../../../base/design-system/index.ts"
import { PathStep } from "../../../service/routes/index.ts"

export interface PluginPageFrameProps {
  /** Where the page was opened from. */
  readonly back: { readonly href: string; readonly label: string }
  readonly children: ReactNode
}

export const PluginPageFrame = ({ back, children }: PluginPageFrameProps) => (
  <PageLayout className="h-full">
    <PageLayout.TopBar>
      <PathStep href={back.href} label={back.label} />
    </PageLayout.TopBar>
    {children}
  </PageLayout>
)

/** Below the title, as long as its author has written it. */
export const PluginPageDescription = ({ children }: { readonly children: string }) => (
  <SivoTypographyP size="sm" variant="muted" className="mt-1.5 max-w-measure wrap-anywhere">
    {children}
  </SivoTypographyP>
)

/** Stands for the header while it isn't known what the page is about. */
export const PluginPageHeaderSkeleton = () => (
  <PageLayout.Header icon={null}>
    <PageLayout.Header.Title skeleton />
    <PageLayout.Header.Description skeleton />
  </PageLayout.Header>
)

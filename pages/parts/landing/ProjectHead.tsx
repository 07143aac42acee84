import type { ReactNode } from "react"
import { PageContainer, SivoTypographyH1 } from "../../base/design-system/index.ts"

export interface ProjectHeadProps {
  /** 20 pixels wide, with a button around it 28. It hangs beside the name, as on every page. */
  readonly icon: ReactNode
  readonly name: string
  readonly actions?: ReactNode
  /** What the project is made of, in a line. */
  readonly children?: ReactNode
}

/** The head of a project's page, in chats as in coding. It is that of `PageLayout`, over a composer. */
export const ProjectHead = ({ icon, name, actions, children }: ProjectHeadProps) => (
  <PageContainer className="pt-8 pb-6">
    <div className="relative flex items-start gap-4">
      <span className="absolute -start-7 top-1.5 flex size-5 items-center justify-center text-muted">
        {icon}
      </span>
      <SivoTypographyH1
        dir="auto"
        size="2xl"
        weight="medium"
        className="min-w-0 flex-1 [text-align:-webkit-match-parent] wrap-anywhere"
      >
        {name}
      </SivoTypographyH1>
      {actions && <div className="flex h-8 shrink-0 items-center gap-2">{actions}</div>}
    </div>
    {children && <div className="mt-1.5">{children}</div>}
  </PageContainer>
)

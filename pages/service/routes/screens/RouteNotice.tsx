import type { ReactNode } from "react"
import { SivoTypographyH1, type IconComponent } from "../../../base/design-system/index.ts"

export interface RouteNoticeProps {
  readonly icon: IconComponent
  readonly title: string
  /** What happened, and the way on. */
  readonly children: ReactNode
}

/** Stands in the place of a page that cannot be shown. */
export function RouteNotice({ icon: Icon, title, children }: RouteNoticeProps) {
  return (
    <div className="flex min-h-0 flex-1 overflow-y-auto px-8 py-10">
      <div className="m-auto flex max-w-100 flex-col items-center gap-1.5 text-center text-balance">
        <Icon aria-hidden size={40} className="icon-accent mb-2 shrink-0" />
        <SivoTypographyH1 className="voice-page text-title-md">{title}</SivoTypographyH1>
        {children}
      </div>
    </div>
  )
}

import type { ReactNode } from "react"
import { SivoTypographyH1 } from "../../../base/design-system/index.ts"

export interface AccessErrorPageProps {
  readonly code: string
  readonly message: string
  /** A way on, under the message. */
  readonly recovery: ReactNode
  readonly logo: ReactNode
}

/** Stands in the place of something that exists, but cannot be opened from here. */
export function AccessErrorPage({ code, message, recovery, logo }: AccessErrorPageProps) {
  return (
    <div className="flex min-h-0 flex-1 overflow-y-auto px-8 py-10">
      <div className="m-auto flex max-w-100 flex-col items-center gap-4 text-center text-balance">
        <span aria-hidden>{logo}</span>
        <div className="flex flex-col gap-1">
          <span className="text-ui-xs text-subtle">{code}</span>
          <SivoTypographyH1 className="voice-page text-title-md wrap-anywhere">
            {message}
          </SivoTypographyH1>
        </div>
        {recovery}
      </div>
    </div>
  )
}

import type { ReactNode } from "react"
import { PageHeader } from "../../../service/routes/index.ts"

interface NotReadyFrameProps {
  /** The bot's name, where anybody knows it. */
  readonly title: string | null
  readonly children: ReactNode
}

/** The page of a bot whose threads can't be shown. */
export const NotReadyFrame = ({ title, children }: NotReadyFrameProps) => (
  <div className="flex min-h-0 flex-1 flex-col">
    {title !== null && (
      <PageHeader>
        <BotTitle name={title} />
      </PageHeader>
    )}
    {children}
  </div>
)

export const BotTitle = ({ name }: { readonly name: string }) => (
  <h1 dir="auto" className="truncate text-ui-sm font-medium">
    {name}
  </h1>
)

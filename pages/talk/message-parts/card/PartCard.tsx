import type { ReactNode } from "react"
import { SivoLoader, type IconComponent } from "../../../base/design-system/index.ts"

interface PartCardProps {
  readonly icon: IconComponent
  readonly title: ReactNode
  /** Stands below the title, and runs as the app's language does. */
  readonly note?: ReactNode
  /** What kind of thing it is, or how it stands. */
  readonly detail?: ReactNode
  readonly isBusy?: boolean | undefined
}

/** Names something that belongs to an answer and is no text. */
export function PartCard({ icon: Icon, title, note, detail, isBusy = false }: PartCardProps) {
  return (
    <div className="-mx-hang flex min-h-10 items-center gap-2 rounded-card-md bg-card px-hang py-2.5 text-ui-sm shadow-card ring-1 ring-default">
      <span className="flex size-4 shrink-0 items-center justify-center text-muted">
        {isBusy ? <SivoLoader size="sm" /> : <Icon size={16} aria-hidden />}
      </span>
      <span className="min-w-0 flex-1 font-medium wrap-anywhere">
        <bdi>{title}</bdi>
        {note && <span className="block font-regular text-muted">{note}</span>}
      </span>
      {detail && <span className="max-w-2/5 shrink-0 text-end text-subtle">{detail}</span>}
    </div>
  )
}

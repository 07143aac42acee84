import type { ReactNode } from "react"
import { SivoTypographyH2 } from "../../../base/design-system/index.ts"
import { SaveStatusText } from "./SaveStatusText.tsx"
import type { SaveStatus } from "./useSaveStatus.ts"

export interface DetailSectionProps {
  readonly title: string
  /** The eye has read the title already: on a tab. */
  readonly isTitleHidden?: boolean | undefined
  /** Of what is set in it. */
  readonly status?: SaveStatus
  /** At the end of the title's line. */
  readonly action?: ReactNode
  readonly children: ReactNode
}

export const DetailSection = ({
  title,
  isTitleHidden = false,
  status = "idle",
  action,
  children
}: DetailSectionProps) => (
  <section aria-label={title} className="relative flex flex-col gap-2">
    <div
      className={
        isTitleHidden && !action
          ? // In the space below the tabs: mostly there is nothing to say.
            "absolute inset-x-0 bottom-full flex h-5 items-center"
          : "flex min-h-7 items-center gap-3"
      }
    >
      <SivoTypographyH2
        size="lg"
        weight="semibold"
        className={isTitleHidden ? "sr-only" : undefined}
      >
        {title}
      </SivoTypographyH2>
      <SaveStatusText status={status} />
      <div className="ms-auto shrink-0">{action}</div>
    </div>
    {children}
  </section>
)

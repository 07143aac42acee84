import { useId, useMemo, type ComponentProps, type ReactNode } from "react"
import { ControlTextsContext } from "../field/controlTexts.ts"
import { cn } from "../kit/cn.ts"
import { SivoTypographyP } from "../text/SivoTypography.tsx"

/** Settings below each other, with a line between them. Each is a `SivoSetting.Row`. */
export function SivoSetting({ className, ...elementProps }: ComponentProps<"div">) {
  return <div {...elementProps} className={cn("divide-y divide-default", className)} />
}

export interface SivoSettingRowProps {
  readonly title: ReactNode
  readonly description?: ReactNode
  /** For the row, where it lays out its texts and the control in another way. */
  readonly classNameWrapper?: string | undefined
  /** For the box around the control. */
  readonly className?: string | undefined
  /** The control. The title names it. */
  readonly children?: ReactNode
}

function Row({ title, description, classNameWrapper, className, children }: SivoSettingRowProps) {
  const controlId = useId()
  const labelId = `${controlId}-title`
  const descriptionIds = description ? `${controlId}-description` : ""
  const controlTexts = useMemo(
    () => ({ controlId, labelId, descriptionIds, isInvalid: false }),
    [controlId, labelId, descriptionIds]
  )
  return (
    <div className={cn("flex flex-wrap items-center gap-x-6 gap-y-2 py-3.25", classNameWrapper)}>
      {/* A control that leaves less to the texts goes below them. */}
      <div className="min-w-[min(100%,--spacing(40))] flex-1 text-ui-sm">
        <label id={labelId} htmlFor={controlId} className="font-medium">
          {title}
        </label>
        {description && (
          <SivoTypographyP id={descriptionIds} variant="muted">
            {description}
          </SivoTypographyP>
        )}
      </div>
      <div className={cn("max-w-full shrink-0", className)}>
        <ControlTextsContext value={controlTexts}>{children}</ControlTextsContext>
      </div>
    </div>
  )
}

SivoSetting.Row = Row

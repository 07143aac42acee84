import { useState } from "react"
import { SivoTypographyP } from "../../../../base/design-system/index.ts"
import { ComingAndGoing } from "./ComingAndGoing.tsx"

interface UniversalInputErrorDisplayerProps {
  readonly errorMessage: string | undefined
  /** For the control that the message speaks of. */
  readonly id?: string
}

/** The error line of a field. */
export function UniversalInputErrorDisplayer({
  errorMessage,
  id
}: UniversalInputErrorDisplayerProps) {
  // It still has its words while it goes.
  const [shown, setShown] = useState(errorMessage)
  if (errorMessage && errorMessage !== shown) setShown(errorMessage)
  return (
    <div id={id} aria-live="polite">
      {shown && (
        <ComingAndGoing isShown={Boolean(errorMessage)}>
          <SivoTypographyP size="sm" variant="destructive" className="pt-1 wrap-anywhere">
            {shown}
          </SivoTypographyP>
        </ComingAndGoing>
      )}
    </div>
  )
}

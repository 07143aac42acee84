import { useState } from "react"
import { SivoTypographyP } from "../../../../base/design-system/index.ts"
import { ComingAndGoing } from "./ComingAndGoing.tsx"
import { getNestedErrorMessages, type NestedErrorMessage } from "./getNestedErrorMessages.ts"

/** All that is wrong within a value that has a single field, each with its place. */
export function NestedErrors({ errors }: { readonly errors: object | undefined }) {
  const messages = errors ? getNestedErrorMessages(errors) : []
  const [shown, setShown] = useState<ReadonlyMap<string, NestedErrorMessage>>(new Map())
  const current = new Map(messages.map((message) => [`error-${message.path.join(".")}`, message]))
  const isNew = [...current].some(
    ([key, { errorMessage }]) => shown.get(key)?.errorMessage !== errorMessage
  )
  // Those that have gone keep their words while they go.
  if (isNew) setShown(new Map([...shown, ...current]))
  return (
    <div aria-live="polite">
      {[...shown].map(([key, { path, errorMessage }]) => (
        <ComingAndGoing key={key} isShown={current.has(key)}>
          <SivoTypographyP size="xs" variant="destructive" className="pt-1 wrap-anywhere">
            {path.length > 0 && `${path.join(".")}: `}
            {errorMessage}
          </SivoTypographyP>
        </ComingAndGoing>
      ))}
    </div>
  )
}

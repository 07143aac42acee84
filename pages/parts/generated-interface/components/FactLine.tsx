/*
 * Sets small facts in one block of text, with a dot between neighbours that screen readers skip.
 * The texts themselves are the keys, so no fact may stand twice in a list.
 */
import { Fragment } from "react"
import { SivoTypography } from "../../../base/design-system/index.ts"

/** Short facts beside each other. */
export function FactLine({ facts }: { readonly facts: readonly string[] }) {
  return (
    <div className="wrap-anywhere">
      {facts.map((fact, index) => (
        <Fragment key={fact}>
          {index > 0 && (
            <SivoTypography aria-hidden size="xs" variant="hint">
              {" · "}
            </SivoTypography>
          )}
          <SivoTypography size="xs" variant="muted">
            {fact}
          </SivoTypography>
        </Fragment>
      ))}
    </div>
  )
}

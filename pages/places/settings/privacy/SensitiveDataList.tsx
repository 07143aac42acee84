/*
 * Draws a titled bullet list whose heading names it for screen readers, through an id from `useId`
 * that is unique to each instance. The texts are the keys, so they must differ.
 */
import { useId } from "react"
import { SivoTypographyH3 } from "../../../base/design-system/index.ts"

export interface SensitiveDataListProps {
  readonly title: string
  readonly items: readonly string[]
}

/** What somebody should know of before agreeing. */
export function SensitiveDataList({ title, items }: SensitiveDataListProps) {
  const titleId = useId()
  return (
    <div>
      <SivoTypographyH3 id={titleId} size="xs" weight="medium">
        {title}
      </SivoTypographyH3>
      <ul aria-labelledby={titleId} className="list-disc ps-4 text-ui-xs text-muted">
        {items.map((item) => (
          <li key={item}>{item}</li>
        ))}
      </ul>
    </div>
  )
}

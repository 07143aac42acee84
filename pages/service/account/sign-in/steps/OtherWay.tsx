/*
 * Puts a muted question and a text button under a form, leading from login to registration or
 * back.
 */
import { SivoTypographyP } from "../../../../base/design-system/index.ts"
import { TextButton } from "./TextButton.tsx"

export interface OtherWayProps {
  readonly question: string
  readonly label: string
  readonly onClick: () => void
}

/** For those who came to the wrong form. */
export function OtherWay({ question, label, onClick }: OtherWayProps) {
  return (
    <SivoTypographyP variant="muted" className="mt-6">
      {question} <TextButton onClick={onClick}>{label}</TextButton>
    </SivoTypographyP>
  )
}

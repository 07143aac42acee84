/*
 * Shows a text in a card with its line breaks kept and its direction taken from the text itself.
 */
import { DetailsCard } from "./DetailsCard.tsx"

export function CronStepDetails({ output }: { readonly output: string }) {
  return (
    <DetailsCard dir="auto" className="whitespace-pre-wrap text-muted">
      {output}
    </DetailsCard>
  )
}

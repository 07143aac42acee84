import { SivoButton } from "../../../base/design-system/index.ts"

export interface CallbackTroubleProps {
  readonly text: string
  /** Without it the card goes on by itself. */
  readonly action?: { readonly label: string; readonly onClick: () => void } | undefined
}

/** What went wrong with a card's answer, and what can be done. */
export function CallbackTrouble({ text, action }: CallbackTroubleProps) {
  return (
    <div role="alert" className="flex flex-wrap items-center gap-x-3 gap-y-2">
      <p className="min-w-0">{text}</p>
      {action && (
        <SivoButton variant="secondary" size="xs" onClick={action.onClick}>
          {action.label}
        </SivoButton>
      )}
    </div>
  )
}

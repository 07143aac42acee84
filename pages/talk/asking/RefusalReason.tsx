import { SivoInput } from "../../base/design-system/index.ts"

export interface RefusalReasonProps {
  readonly label: string
  readonly value: string
  readonly isBusy: boolean
  readonly onChange: (value: string) => void
  readonly onRefuse: () => void
}

/** Why not, or what to do instead. Whoever has written it and presses Enter means this question. */
export const RefusalReason = ({ label, value, isBusy, onChange, onRefuse }: RefusalReasonProps) => (
  <span className="grid min-w-0 flex-auto">
    {/* The field goes to a line of its own where its label doesn't fit beside the buttons. */}
    <span aria-hidden className="invisible h-0 px-2.5 text-ui-sm whitespace-nowrap">
      {label}
    </span>
    <SivoInput
      value={value}
      aria-label={label}
      placeholder={label}
      readOnly={isBusy}
      onChange={({ target }) => onChange(target.value)}
      onKeyDown={(event) => {
        if (event.key !== "Enter" || event.nativeEvent.isComposing) return
        event.preventDefault()
        if (value.trim() && !event.repeat) onRefuse()
      }}
      className="w-0 min-w-full"
    />
  </span>
)

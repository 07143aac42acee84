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
    className="min-w-32 flex-1 basis-32"
  />
)

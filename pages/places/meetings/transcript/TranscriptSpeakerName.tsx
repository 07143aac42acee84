import { useLayoutEffect, useRef, useState, type KeyboardEvent } from "react"
import { SivoInput } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

interface TranscriptSpeakerNameProps {
  readonly name: string
  /** The user has given it, and can take it away. */
  readonly isNamed: boolean
  /** With null, the speaker has no name any more. */
  readonly onRename: (name: string | null) => void
}

/** Who speaks. A click turns it into a field. */
export function TranscriptSpeakerName({ name, isNamed, onRename }: TranscriptSpeakerNameProps) {
  const t = useTranslations("Meetings.transcript_reader")
  const [isEditing, setEditing] = useState(false)
  const button = useRef<HTMLButtonElement>(null)
  const returnsFocus = useRef(false)
  useLayoutEffect(() => {
    if (isEditing || !returnsFocus.current) return
    returnsFocus.current = false
    button.current?.focus()
  }, [isEditing])

  if (isEditing) {
    return (
      <NameField
        name={name}
        onClose={(typed, isByKey) => {
          returnsFocus.current = isByKey
          setEditing(false)
          if (typed === null || typed === name) return
          if (typed !== "") onRename(typed)
          else if (isNamed) onRename(null)
        }}
      />
    )
  }
  return (
    <button
      ref={button}
      type="button"
      dir="auto"
      title={t("rename_speaker", { name })}
      className="max-w-60 truncate rounded-control text-ui-sm font-medium text-default hover:underline"
      onClick={() => setEditing(true)}
    >
      {name}
    </button>
  )
}

interface NameFieldProps {
  readonly name: string
  /** With null when the name stays. */
  readonly onClose: (typed: string | null, isByKey: boolean) => void
}

function NameField({ name, onClose }: NameFieldProps) {
  const t = useTranslations("Meetings.transcript_reader")
  const isDone = useRef(false)
  const close = (typed: string | null, isByKey: boolean) => {
    // Leaving by key takes the focus away, which would close it again.
    if (isDone.current) return
    isDone.current = true
    onClose(typed?.trim() ?? null, isByKey)
  }
  const closeByKey = (event: KeyboardEvent<HTMLInputElement>) => {
    const { key, nativeEvent, currentTarget } = event
    if (nativeEvent.isComposing || (key !== "Enter" && key !== "Escape")) return
    event.preventDefault()
    // Escape would also close what the transcript stands in.
    event.stopPropagation()
    close(key === "Enter" ? currentTarget.value : null, true)
  }
  return (
    <SivoInput
      ref={selectAll}
      dir="auto"
      size="xs"
      aria-label={t("speaker_name")}
      defaultValue={name}
      className="w-60"
      onBlur={({ target }) => close(target.value, false)}
      onKeyDown={closeByKey}
    />
  )
}

function selectAll(input: HTMLInputElement | null): void {
  input?.focus()
  input?.select()
}

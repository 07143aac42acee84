/*
 * Lets the user create, change or cancel a loop of a session. LoopDialog mounts a fresh LoopForm
 * for each state object it is given. The form holds the text as typed, ScheduleFields edits its
 * schedule, and readSchedule turns that into the value that is both previewed and sent, or null.
 * Saving starts a mutation and hands its promise to onSave, whose owner closes the dialog or
 * rejects, in which case the form shows the reason.
 */
import { useEffect, useEffectEvent, useState, type FormEvent } from "react"
import type { Loop, LoopSchedule } from "#shared/service/code/sessions.ts"
import {
  SivoAlert,
  SivoButton,
  SivoDialog,
  SivoDialogContent,
  SivoDialogDescription,
  SivoDialogFooter,
  SivoDialogTitle,
  SivoField,
  SivoInput,
  SivoSelect,
  SivoSelectContent,
  SivoSelectItem,
  SivoSelectTrigger,
  SivoTextarea,
  toast
} from "../../base/design-system/index.ts"
import { asCode, useFormatter, useTranslations } from "../../base/i18n/index.ts"
import { hasReason } from "../failures/index.ts"
import type { EnteredLoop } from "./keptLoops.ts"
import { useCreateLoop, useDeleteLoop, useUpdateLoop } from "./loopChanges.ts"
import {
  initialSchedule,
  readAmount,
  readSchedule,
  UNIT_ORDER,
  type IntervalUnit,
  type LoopFormSchedule
} from "./loopForm.ts"
import { saveErrorOf, type LoopSaveError } from "./saveErrorOf.ts"
import type { LoopDialogState } from "./SessionLoopsProvider.tsx"
import { useDescribeSaveError } from "./useDescribeSaveError.ts"
import { usePreviewLoopSchedule } from "./usePreviewLoopSchedule.ts"

interface LoopDialogProps {
  readonly sessionId: string
  /** Null: there is none to show. */
  readonly state: LoopDialogState | null
  /** Closes it with the answer. Rejects as the answer does while the user still has it open. */
  readonly onSave: (
    state: LoopDialogState,
    entered: EnteredLoop,
    answer: Promise<unknown>
  ) => Promise<void>
  /**
   * The dialog itself passes only false here. That a loop was saved is learned from the answer
   * given to onSave.
   */
  readonly onClose: (state: LoopDialogState, isCreated: boolean) => void
  /** Hears what stands in the dialog, and each change of it. */
  readonly onEntered: (state: LoopDialogState, entered: EnteredLoop) => void
  /**
   * Called once the service has deleted the loop, just before onClose.
   */
  readonly onCancelled: (loop: Loop) => void
}

/** A prompt that the session asks itself again and again, and when. */
export function LoopDialog({ state, ...form }: LoopDialogProps) {
  // States are compared by identity, so each opening needs an object of its own. The count serves
  // as the form's key: the first opening gets 1, closing leaves it at 1, the next opening gets 2
  // and so starts with new fields.
  const [last, setLast] = useState({ state, count: 0 })
  // It can still be read while the dialog fades.
  if (state && state !== last.state) setLast({ state, count: last.count + 1 })
  return (
    <SivoDialog
      open={state !== null}
      onOpenChange={(isOpen) => !isOpen && state && form.onClose(state, false)}
    >
      <SivoDialogContent size="md">
        {last.state && <LoopForm key={last.count} {...form} state={last.state} />}
      </SivoDialogContent>
    </SivoDialog>
  )
}

interface LoopFormProps extends LoopDialogProps {
  readonly state: LoopDialogState
}

/**
 * Reads its starting values from state at mount only. A later state reaches the fields because the
 * key changes and the form is mounted anew.
 */
function LoopForm({ sessionId, state, onSave, onClose, onEntered, onCancelled }: LoopFormProps) {
  const t = useTranslations("Code.session.loops.dialog")
  // The loop that saving will update, or null when saving creates one. It can turn null while
  // state.kind is still "edit", so titles, buttons and the call to the service go by this value.
  const [edited, setEdited] = useState(state.kind === "edit" ? state.loop : null)
  // What was entered earlier wins over the prompt of the loop, or over the one a new loop was
  // opened with.
  const [prompt, setPrompt] = useState(
    () => (state.entered ?? (state.kind === "edit" ? state.loop : state)).prompt
  )
  // Without a loop this starts at 10 minutes. A loop of 5400 seconds starts as 90 minutes, the
  // largest unit that divides it evenly.
  const [schedule, setSchedule] = useState(() => state.entered?.schedule ?? initialSchedule(edited))
  const [wasTried, setWasTried] = useState(false)
  const [error, setError] = useState<LoopSaveError | null>(null)
  const create = useCreateLoop()
  const update = useUpdateLoop()
  const cancellation = useDeleteLoop()
  // Both are watched, since a form that began as an edit may end up creating.
  const isSaving = create.isPending || update.isPending
  const words = prompt.trim()
  const wanted = readSchedule(schedule)
  const describe = useDescribeSaveError()
  // An effect event sees the latest onEntered without being a dependency. The effect below
  // therefore runs for changed text only, and once at mount, so an untouched dialog is reported
  // too.
  const tell = useEffectEvent((entered: EnteredLoop) => onEntered(state, entered))
  useEffect(() => tell({ prompt, schedule }), [prompt, schedule])

  const save = (event: FormEvent): void => {
    event.preventDefault()
    // The form stands in a portal, and yet in the composer's tree.
    event.stopPropagation()
    // Set before the check, so that a submit that goes no further still brings up the messages at
    // the fields.
    setWasTried(true)
    // Submitting with the keyboard can get here during a save; without isSaving a second loop
    // could be created.
    if (words === "" || !wanted || isSaving) return
    setError(null)
    // The service gets the trimmed prompt and the schedule in seconds or cron, whereas onSave gets
    // the text as typed, which is what a reopened dialog shows.
    const loop = { sessionId, prompt: words, ...wanted }
    const answer = edited
      ? update.mutateAsync({ ...loop, loopId: edited.id })
      : create.mutateAsync(loop)
    // Only a failure that arrives while this dialog is still shown comes back here; the owner of
    // onSave deals with later ones.
    onSave(state, { prompt, schedule }, answer).catch((failure: unknown) => {
      const reason = saveErrorOf(failure, edited !== null)
      setError(reason)
      // What was written can still become a new one.
      if (reason.kind === "not_found") setEdited(null)
    })
  }
  const cancel = (loop: Loop): void => {
    // Also heard when the dialog is closed by then.
    const onDone = (): void => {
      onCancelled(loop)
      onClose(state, false)
    }
    // This promise settles even after the form is unmounted, when callbacks passed to mutate would
    // no longer run. A loop that is already gone just closes the dialog, without the message in
    // the conversation that onCancelled adds.
    cancellation.mutateAsync({ sessionId, loopId: loop.id }).then(onDone, (failure: unknown) => {
      if (hasReason(failure, "loop_not_found")) onClose(state, false)
      else toast.error(t("cancel_failed"))
    })
  }
  return (
    <form noValidate onSubmit={save} className="flex flex-col gap-4">
      <header className="flex flex-col gap-1.5 pe-8">
        <SivoDialogTitle>{t(edited ? "edit_title" : "new_title")}</SivoDialogTitle>
        <SivoDialogDescription>{t("description")}</SivoDialogDescription>
      </header>
      <SivoField
        label={t("prompt")}
        error={wasTried && words === "" ? t("prompt_missing") : undefined}
      >
        <SivoTextarea
          dir="auto"
          rows={3}
          autoFocus
          placeholder={t("prompt_placeholder")}
          value={prompt}
          onChange={({ target }) => {
            // An error from the service belongs to the text that was sent, so any edit removes it.
            setPrompt(target.value)
            setError(null)
          }}
        />
      </SivoField>
      <ScheduleFields
        schedule={schedule}
        onChange={(next) => {
          setSchedule(next)
          setError(null)
        }}
        wanted={wanted}
        wasTried={wasTried}
      />
      {error && <SivoAlert status="danger" title={describe(error)} className="wrap-anywhere" />}
      <SivoDialogFooter>
        {edited && (
          <SivoButton
            variant="ghost"
            isLoading={cancellation.isPending}
            onClick={() => cancel(edited)}
            className="text-danger sm:me-auto"
          >
            {t("cancel_loop")}
          </SivoButton>
        )}
        <SivoButton variant="ghost" onClick={() => onClose(state, false)}>
          {t("leave")}
        </SivoButton>
        <SivoButton type="submit" isLoading={isSaving}>
          {t(edited ? "save" : "create")}
        </SivoButton>
      </SivoDialogFooter>
    </form>
  )
}

/**
 * Weekdays at 9:00. It is both the first text of the cron field and the example in the error.
 */
const EXAMPLE_RULE = "0 9 * * 1-5"

interface ScheduleFieldsProps {
  readonly schedule: LoopFormSchedule
  readonly onChange: (schedule: LoopFormSchedule) => void
  /** Null while it is none. */
  readonly wanted: LoopSchedule | null
  readonly wasTried: boolean
}

function ScheduleFields({ schedule, onChange, wanted, wasTried }: ScheduleFieldsProps) {
  const t = useTranslations("Code.session.loops.dialog")
  // These two hold the text of the way that is not on show; the visible text lives in schedule.
  // With "25" minutes entered, choosing cron stores "25" here, and choosing hours afterwards gives
  // 25 hours.
  const [amount, setAmount] = useState("10")
  const [expression, setExpression] = useState(EXAMPLE_RULE)
  const written = schedule.kind === "cron" ? schedule.expression : schedule.amount
  const preview = useScheduleText(wanted)
  const change = (text: string): void =>
    onChange(
      schedule.kind === "cron" ? { ...schedule, expression: text } : { ...schedule, amount: text }
    )
  /** Both texts are kept for whoever looks at the other way and comes back. */
  const choose = (unit: string): void => {
    // The written text has to be stored before onChange replaces the schedule that holds it. Going
    // from one unit to another keeps the amount: 25 minutes become 25 hours.
    if (unit === "cron") {
      setAmount(written)
      onChange({ kind: "cron", expression })
    } else if (schedule.kind === "interval") {
      onChange({ ...schedule, unit: unit as IntervalUnit })
    } else {
      setExpression(written)
      onChange({ kind: "interval", amount, unit: unit as IntervalUnit })
    }
  }
  // Picks the plural form of the unit names. Unreadable text gives NaN, which becomes 0; under
  // cron the stored amount is used.
  const count = readAmount(schedule.kind === "interval" ? written : amount) || 0
  // An empty field stays quiet until the first submit, but text that cannot be read, such as
  // "1,000", is reported at once.
  const isMissing = !wanted && (wasTried || written.trim() !== "")
  return (
    <SivoField
      label={t(schedule.kind === "cron" ? "cron" : "interval")}
      error={
        isMissing
          ? t(`schedule_missing.${schedule.kind}`, { example: asCode(EXAMPLE_RULE) })
          : preview.error
      }
      helper={preview.text}
    >
      <div className="flex gap-2">
        <SivoInput
          dir="ltr"
          value={written}
          onChange={({ target }) => change(target.value)}
          className={schedule.kind === "cron" ? "flex-1 font-mono" : "w-24"}
        />
        <SivoSelect
          value={schedule.kind === "cron" ? "cron" : schedule.unit}
          onValueChange={choose}
        >
          <SivoSelectTrigger id={undefined} aria-label={t("unit")} className="w-40" />
          <SivoSelectContent>
            {UNIT_ORDER.toReversed().map((unit) => (
              <SivoSelectItem key={unit} value={unit}>
                {t(`units.${unit}`, { count })}
              </SivoSelectItem>
            ))}
            <SivoSelectItem value="cron">{t("units.cron")}</SivoSelectItem>
          </SivoSelectContent>
        </SivoSelect>
      </div>
    </SivoField>
  )
}

const SHOWN_TIMES = 3
const shownParts = { month: "short", day: "numeric", hour: "numeric", minute: "2-digit" } as const
/**
 * Fills the argument of the preview hook while there is no schedule, as the hook has to be called
 * on each render.
 */
const noSchedule: LoopSchedule = { intervalSeconds: null, cron: null }

/** The next times of a schedule, or why it has none. */
function useScheduleText(schedule: LoopSchedule | null) {
  const t = useTranslations("Code.session.loops.dialog")
  const format = useFormatter()
  const { data, error } = usePreviewLoopSchedule(schedule ?? noSchedule, schedule !== null)
  // An error left without a schedule is passed over, because the field then has its own message.
  if (error && schedule) {
    const reason = saveErrorOf(error, false)
    return { error: reason.kind === "refused" ? reason.reason : t("preview_failed") }
  }
  const times = (data?.fireTimes ?? []).slice(0, SHOWN_TIMES)
  // 90 seconds leave a rest of 30, so the times show seconds; 120 leave none. A cron schedule has
  // no interval, falls back to 60 and shows none.
  const isInMinutes = (schedule?.intervalSeconds ?? 60) % 60 === 0
  const parts = isInMinutes ? shownParts : { ...shownParts, second: "2-digit" as const }
  const text = times.map((time) => format.dateTime(time, parts)).join(" · ")
  // Times still at hand from an earlier answer are not shown once the schedule has become
  // unreadable.
  return { text: times.length > 0 && schedule ? t("next_times", { times: text }) : undefined }
}

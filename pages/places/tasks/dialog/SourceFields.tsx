/*
 * Lets somebody pick the libraries and the one project that a task's prompt draws on. Both pickers
 * get their choices from a source that may still be loading or may have failed, and both show them
 * through the same list. The combobox deals in ids while the form holds objects with an id and
 * perhaps a name, so a lookup in the source translates between them. Until the source is ready, a
 * stored choice counts as valid; after that, a choice that the source lacks is no longer shown.
 */
import type { ReactNode } from "react"
import {
  SivoCombobox,
  SivoComboboxContent,
  SivoComboboxEmpty,
  SivoComboboxItem,
  SivoComboboxLoading,
  SivoComboboxTrigger,
  SivoField
} from "../../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../../base/i18n/index.ts"
import type { PromptSource } from "./prompt/FormPrompt.ts"
import type { PickerSource } from "./sources.ts"

export interface LibrariesFieldProps {
  readonly source: PickerSource
  readonly value: readonly PromptSource[]
  readonly onChange: (libraries: readonly PromptSource[]) => void
}

/** What the answers may draw on. */
export function LibrariesField({ source, value, onChange }: LibrariesFieldProps) {
  const t = useTranslations("Tasks.dialog")
  const format = useFormatter()
  // An id that the source cannot resolve is kept as a bare { id }, so a choice is not dropped for
  // want of a name.
  const toSources = (ids: readonly string[]): PromptSource[] =>
    ids.map((id) => findSource(source, id) ?? { id })
  // With a and b chosen and a ready source that holds just a, this is [a]; while the source loads
  // it is both. The form's own value stays as it is until the next choice.
  const known = value.filter(({ id }) => source.state !== "ready" || findSource(source, id))
  // The source's name wins over the stored one, which may be older. An entry with neither adds
  // nothing, because flatMap flattens the empty array away.
  const names = known.flatMap(({ id, name }) => findSource(source, id)?.name ?? name ?? [])
  return (
    <SivoField label={t("libraries")} keepsMessageLine={false}>
      <SivoCombobox
        multiple
        value={known.map(({ id }) => id)}
        onValueChange={(ids) => onChange(toSources(ids))}
        onOpenChange={(isOpen) => isOpen && retryFailed(source)}
      >
        <SivoComboboxTrigger
          placeholder={t("none")}
          title={names.join("\n")}
          className="w-full min-w-0"
        >
          {known.length > 0 && (names.length > 0 ? format.list(names) : t("loading"))}
        </SivoComboboxTrigger>
        <Choices source={source} />
      </SivoCombobox>
    </SivoField>
  )
}

export interface ProjectFieldProps {
  readonly source: PickerSource
  readonly value: PromptSource | null
  readonly onChange: (project: PromptSource | null) => void
}

/** Where the chats of the task will be. */
export function ProjectField({ source, value, onChange }: ProjectFieldProps) {
  const t = useTranslations("Tasks.dialog")
  // The state has to be checked apart from the lookup: findSource also returns undefined while
  // loading, and a stored project would vanish from the trigger until then.
  const isKnown = value !== null && (source.state !== "ready" || findSource(source, value.id))
  const chosen = isKnown ? value : null
  const name = chosen && (findSource(source, chosen.id)?.name ?? chosen.name ?? t("loading"))
  return (
    <SivoField label={t("project")} keepsMessageLine={false}>
      <SivoCombobox
        value={chosen?.id ?? ""}
        onValueChange={(id) => onChange(id ? (findSource(source, id) ?? { id }) : null)}
        onOpenChange={(isOpen) => isOpen && retryFailed(source)}
      >
        <SivoComboboxTrigger placeholder={t("none")} className="w-full min-w-0">
          {name}
        </SivoComboboxTrigger>
        <Choices source={source}>
          <SivoComboboxItem value="" keywords={[t("none")]}>
            {t("none")}
          </SivoComboboxItem>
        </Choices>
      </SivoCombobox>
    </SivoField>
  )
}

interface ChoicesProps {
  readonly source: PickerSource
  readonly children?: ReactNode
}

/**
 * Nothing can be picked before the source is ready, and that includes the children, such as the
 * entry for no project.
 */
function Choices({ source, children }: ChoicesProps) {
  const t = useTranslations("Tasks.dialog")
  return (
    <SivoComboboxContent searchPlaceholder={t("search")}>
      {source.state !== "ready" && (
        <SivoComboboxLoading>
          {t(source.state === "error" ? "sources_failed" : "loading")}
        </SivoComboboxLoading>
      )}
      {source.state === "ready" && (
        <>
          <SivoComboboxEmpty>{t("not_found")}</SivoComboboxEmpty>
          {children}
          {source.data.map(({ id, name = "" }) => (
            <SivoComboboxItem key={id} value={id} keywords={[name]}>
              <span dir="auto" className="block wrap-anywhere">
                {name}
              </span>
            </SivoComboboxItem>
          ))}
        </>
      )}
    </SivoComboboxContent>
  )
}

/**
 * Undefined means either "not there" or "not ready yet"; callers for whom that matters look at the
 * state themselves.
 */
function findSource(source: PickerSource, id: string): PromptSource | undefined {
  if (source.state !== "ready") return undefined
  const found = source.data.find((one) => one.id === id)
  // Copies just id and name, so other fields of the source stay out of the form. A missing name
  // leaves the key out: the draft's schema accepts an absent name but not an undefined one.
  return found && { id, ...(found.name !== undefined && { name: found.name }) }
}

/**
 * Opening the list is what tries again after a failure. In other states this does nothing.
 */
function retryFailed(source: PickerSource): void {
  if (source.state === "error") source.retry()
}

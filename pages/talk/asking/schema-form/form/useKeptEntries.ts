import { useEffect, useEffectEvent, useState } from "react"
import type { UseFormReturn } from "react-hook-form"
import { z } from "zod"
import type { AnswerDraft } from "../../useAnswerDraft.ts"

/** What stands in the fields of a form, by their names in the schema. */
export type FormEntries = Readonly<Record<string, unknown>>

export const formEntriesSchema: z.ZodType<FormEntries> = z.record(z.string(), z.unknown())

/** Where a form keeps its entries until they are sent. */
export type FormDraft = Pick<AnswerDraft<FormEntries>, "readDraft" | "saveDraft" | "dropDraft">

/** What was entered before the form was left. */
export function useEarlierEntries(draft: FormDraft | undefined): ReadonlyMap<string, unknown> {
  const [entries] = useState(() => new Map(Object.entries(draft?.readDraft() ?? {})))
  return entries
}

/** Keeps each change. `read` names what may be kept. */
export function useKeepEntries<Values extends object>(
  { subscribe, getValues }: Pick<UseFormReturn<Values>, "subscribe" | "getValues">,
  draft: FormDraft | undefined,
  read: (values: Values) => FormEntries
): void {
  const keep = useEffectEvent(() => draft?.saveDraft(read(getValues())))
  useEffect(
    () =>
      subscribe({
        formState: { values: true },
        callback: ({ name }) => {
          if (name !== undefined) keep()
        }
      }),
    [subscribe]
  )
}

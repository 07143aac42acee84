/*
 * Lets a person change their names and email address through an Ory settings flow, or shows them
 * read-only when they are managed elsewhere or the environment forbids editing. While the flow
 * loads, the form shows values from the session with its fields disabled, and it is mounted anew
 * once the flow arrives. Saving sends the traits with the flow's id and ends in one of three ways:
 * a new sign-in, a list of messages, or success. Success resets the form and refreshes both the
 * flow and the session, so the rest of the app sees the new name.
 */
import type { SettingsFlow } from "@ory/client-fetch"
import { useQueryClient } from "@tanstack/react-query"
import { useRef, useState } from "react"
import { z } from "zod"
import {
  SivoButton,
  SivoField,
  SivoFlex,
  SivoForm,
  SivoFormField,
  SivoInput,
  SivoTypographyP,
  toast,
  useSivoForm
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAnviloSharedContext } from "../console/AnviloSharedProvider.tsx"
import { USER_SESSION_QUERY_KEY } from "../session/userSessionQuery.ts"
import { useAuthenticatedSession } from "../session/useSession.ts"
import { getFlowErrorMessages } from "./settings-flow/getFlowErrorMessages.ts"
import { updateSettings } from "./settings-flow/updateSettings.ts"
import { useOry } from "./settings-flow/useOry.ts"
import { useOrySettingsAccess } from "./settings-flow/useOrySettingsAccess.ts"
import {
  orySettingsFlowQueryKeys,
  useQueryOrySettingsFlow
} from "./settings-flow/useQueryOrySettingsFlow.ts"
import { useSignInAgain } from "./signInAgain.ts"

/** The person's names and address, as the identity service keeps them. */
export function AccountForm() {
  const ory = useOry()
  const { env } = useAnviloSharedContext()
  const { kind } = useOrySettingsAccess()
  const { data: flow } = useQueryOrySettingsFlow(ory)
  // Either condition alone is enough to make the profile read-only.
  if (kind === "elsewhere" || env.NEXT_PUBLIC_READ_ONLY_PROFILE) return <ReadOnlyProfile />
  // The fields begin with what the service has; later flows leave alone what is being typed.
  return <EditableProfile key={flow ? "loaded" : "loading"} flow={flow ?? null} />
}

/**
 * Takes its values from the session alone, so it needs no settings flow.
 */
function ReadOnlyProfile() {
  const t = useTranslations("Shared.Account.profile")
  const { user } = useAuthenticatedSession().session
  const { firstName, lastName } = splitName(user.name)
  const fields = [
    [t("email.title"), user.email],
    [t("firstName"), firstName],
    [t("lastName"), lastName]
  ] as const
  return (
    <dl className="grid gap-2 py-3 text-ui-sm">
      {fields.map(([label, value]) => (
        <div key={label} className="flex gap-6">
          <dt className="w-40 shrink-0 font-medium">{label}</dt>
          <dd className="min-w-0 break-words">{value}</dd>
        </div>
      ))}
      <SivoTypographyP size="sm" variant="muted">
        {t("readOnly")}
      </SivoTypographyP>
    </dl>
  )
}

/**
 * What the form holds. emailConfirm serves validation only and is not sent to the service.
 */
interface ProfileValues {
  readonly email: string
  readonly emailConfirm: string
  readonly firstName: string
  readonly lastName: string
}

function EditableProfile({ flow }: { readonly flow: SettingsFlow | null }) {
  // The form stays one object while its state changes, so a remembered rendering would be stale.
  "use no memo"
  const t = useTranslations("Shared.Account.profile")
  const { session } = useAuthenticatedSession()
  const ory = useOry()
  const queryClient = useQueryClient()
  const signInAgain = useSignInAgain()
  const emailConfirmInputRef = useRef<HTMLInputElement | null>(null)
  // Messages about the submission as a whole, shown above the button; those about one field come
  // from the schema.
  const [problems, setProblems] = useState<readonly string[]>([])
  // The flow's traits keep first and last name apart, whereas the session has a single name that
  // must be split. The email found here is also the reference for deciding whether the address was
  // changed.
  const saved = flow
    ? readTraits(flow)
    : { email: session.user.email, ...splitName(session.user.name) }
  // The second address counts only when the first differs from the saved one, so a change of name
  // alone passes with emailConfirm empty. The error is placed on emailConfirm, which is the field
  // that onInvalid focuses.
  const schema = z
    .object({
      email: z.email(t("email.invalid")),
      emailConfirm: z.string(),
      firstName: z.string(),
      lastName: z.string()
    })
    .refine(({ email, emailConfirm }) => email === saved.email || email === emailConfirm.trim(), {
      path: ["emailConfirm"],
      message: t("email.different")
    })
  const form = useSivoForm<ProfileValues>({
    schema,
    defaultValues: { ...saved, emailConfirm: "" }
  })
  const hasNewAddress = form.watch("email") !== saved.email

  const save = async ({ email, firstName, lastName }: ProfileValues) => {
    // Without a flow there is no id to send the update to.
    if (!flow) return
    setProblems([])
    // Names are trimmed only here, so the fields keep what was typed, blanks included.
    const traits = { email, name: { first: firstName.trim(), last: lastName.trim() } }
    try {
      const outcome = await updateSettings(ory, flow.id, { method: "profile", traits })
      // Nothing has been saved in this case: the message appears and the person is sent to sign
      // in, with the profile page named as the place concerned.
      if (outcome.kind === "reauth_needed") {
        setProblems([t("reauth")])
        signInAgain({ page: "profile" })
      } else if (outcome.kind === "refused") {
        // The refused flow may carry no message of its own, and then a general one is shown so
        // that the failure stays visible.
        const messages = getFlowErrorMessages(outcome.flow)
        setProblems(messages.length > 0 ? messages : [t("failed")])
      } else {
        // Makes the submitted values the new defaults, which turns isDirty off and disables the
        // button until the next edit. The confirmation starts empty again.
        form.reset({ email, firstName, lastName, emailConfirm: "" })
        toast.success(t("saved"))
        // Waiting for both keeps the submission running until the refetches of the flow and the
        // session have ended.
        await Promise.all([
          queryClient.invalidateQueries({ queryKey: orySettingsFlowQueryKeys.all }),
          queryClient.invalidateQueries({ queryKey: USER_SESSION_QUERY_KEY })
        ])
      }
    } catch {
      // Reached when the request itself throws; the typed values stay in the form for another try.
      setProblems([t("failed")])
    }
  }

  // The ref is taken out of the registered props because two parties need the element: the form,
  // and the focus call in onInvalid.
  const { ref: registerConfirm, ...emailConfirm } = form.register("emailConfirm")
  return (
    <SivoForm
      form={form}
      onSubmit={save}
      onInvalid={({ emailConfirm }) => emailConfirm && emailConfirmInputRef.current?.focus()}
      className="grid gap-1 py-3"
    >
      <SivoFormField form={form} name="email" label={t("email.title")}>
        <SivoInput {...form.register("email")} type="email" disabled={!flow} />
      </SivoFormField>
      {hasNewAddress && (
        <SivoFormField form={form} name="emailConfirm" label={t("email.label")}>
          <SivoInput
            {...emailConfirm}
            ref={(element) => {
              // Both refs must be set, also with null on unmount, since this field comes and goes
              // with hasNewAddress.
              registerConfirm(element)
              emailConfirmInputRef.current = element
            }}
            type="email"
          />
        </SivoFormField>
      )}
      <div className="grid gap-x-4 gap-y-1 sm:grid-cols-2">
        <SivoFormField form={form} name="firstName" label={t("firstName")}>
          <SivoInput {...form.register("firstName")} disabled={!flow} />
        </SivoFormField>
        <SivoFormField form={form} name="lastName" label={t("lastName")}>
          <SivoInput {...form.register("lastName")} disabled={!flow} />
        </SivoFormField>
      </div>
      {problems.length > 0 && (
        <SivoField error={problems.join(" ")}>
          <span />
        </SivoField>
      )}
      <SivoFlex justifyContent="end">
        <SivoButton
          type="submit"
          isLoading={form.formState.isSubmitting}
          isDisabled={!flow || !form.formState.isDirty}
        >
          {t("save")}
        </SivoButton>
      </SivoFlex>
    </SivoForm>
  )
}

/**
 * All optional, because the form cannot rely on which traits an identity carries.
 */
interface Traits {
  readonly email?: string
  readonly name?: { readonly first?: string; readonly last?: string }
}

/**
 * Missing parts become empty strings, so the inputs always get a string. Traits with only a first
 * name "A" give an empty email, "A" and an empty last name.
 */
function readTraits({ identity }: SettingsFlow) {
  const { email = "", name = {} } = (identity.traits ?? {}) as Traits
  return { email, firstName: name.first ?? "", lastName: name.last ?? "" }
}

/** Only a guess, for as long as nobody says better. */
function splitName(name: string) {
  // Everything after the first space goes to the last name: "A B C" gives "A" and "B C", and "A"
  // alone leaves the last name empty.
  const [firstName = "", ...rest] = name.split(" ")
  return { firstName, lastName: rest.join(" ") }
}

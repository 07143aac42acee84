/*
 * Offers to delete the account, guarded by a typed email address and, in the "ory" mode, by a
 * recent sign-in. The section holds one state that says which of two dialogs is open: the question
 * or the request to sign in again. Confirming the question first checks how long the privileged
 * session still lasts, then either deletes the user or switches to the second dialog. A successful
 * deletion ends in a logout.
 */
import { useMutation } from "@tanstack/react-query"
import { useState } from "react"
import {
  SivoButton,
  SivoDialog,
  SivoDialogClose,
  SivoDialogContent,
  SivoDialogDescription,
  SivoDialogFooter,
  SivoDialogHeader,
  SivoDialogTitle,
  SivoField,
  SivoInput,
  SivoSetting,
  toast
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { procedureUtils } from "../../../query/index.ts"
import { useLogout } from "../../commands/useLogout.ts"
import { useAnviloSharedContext } from "../../console/AnviloSharedProvider.tsx"
import { useAuthenticatedSession } from "../../session/useSession.ts"
import { getPrivilegedSessionSecondsLeft } from "../privilegedSession.ts"
import { ReauthPrompt } from "../ReauthPrompt.tsx"
import { useOry } from "../settings-flow/useOry.ts"
import { useSignInAgain } from "../signInAgain.ts"
import { getAccountDeletionMode } from "./getAccountDeletionMode.ts"

/** Ends the account. Where somebody else keeps it, there is nothing to see. */
export function DeleteAccountSection() {
  const t = useTranslations("Shared.Account.deleteAccount")
  // One value for both dialogs, so they can never be open together; setting "reauth" closes the
  // question in the same step.
  const [open, setOpen] = useState<"question" | "reauth" | null>(null)
  const signInAgain = useSignInAgain()
  const { env } = useAnviloSharedContext()
  if (getAccountDeletionMode(env) === "disabled") return null
  // Only closing needs handling here, because opening goes through the button or onReauth.
  const close = (isNowOpen: boolean) => isNowOpen || setOpen(null)
  return (
    <SivoSetting.Row title={t("title")} description={t("description")}>
      <SivoButton variant="secondary" onClick={() => setOpen("question")}>
        {t("open")}
      </SivoButton>
      <SivoDialog open={open === "question"} onOpenChange={close}>
        <SivoDialogContent>
          <DeletionQuestion onReauth={() => setOpen("reauth")} />
        </SivoDialogContent>
      </SivoDialog>
      <SivoDialog open={open === "reauth"} onOpenChange={close}>
        <SivoDialogContent aria-describedby={undefined}>
          <SivoDialogHeader>
            <SivoDialogTitle>{t("reauth.title")}</SivoDialogTitle>
          </SivoDialogHeader>
          <ReauthPrompt
            description={t("reauth.description")}
            confirmLabel={t("reauth.confirm")}
            onConfirm={() => signInAgain({ page: "profile" })}
          />
        </SivoDialogContent>
      </SivoDialog>
    </SivoSetting.Row>
  )
}

/**
 * Asks for the address, checks the session and deletes. It reports an outdated sign-in through
 * onReauth and leaves the change of dialogs to the section.
 */
function DeletionQuestion({ onReauth }: { readonly onReauth: () => void }) {
  const t = useTranslations("Shared.Account.deleteAccount")
  const { env } = useAnviloSharedContext()
  const { email } = useAuthenticatedSession().session.user
  const ory = useOry()
  const logout = useLogout()
  const [typed, setTyped] = useState("")
  const mode = getAccountDeletionMode(env)
  const { mutate: deleteUser, isPending } = useMutation(
    procedureUtils.user.delete.mutationOptions({
      // Runs only after the service has confirmed the deletion, so a failed attempt leaves the
      // person signed in.
      onSuccess: () => logout(),
      onError: () => toast.error(t("failed"))
    })
  )
  // Capitals and surrounding blanks do not matter, but the address must otherwise match in full.
  const isAddressRight = typed.trim().toLowerCase() === email.toLowerCase()
  // Includes isPending, so a second deletion cannot be started while one is running.
  const canDeleteAccount = mode !== "disabled" && isAddressRight && !isPending
  // A mutation of its own, because the session check is asynchronous and the button should show
  // progress during it. It does not wait for deleteUser, whose own isPending then carries the
  // loading state on.
  const { mutate: confirm, isPending: isChecking } = useMutation({
    mutationFn: async () => {
      // Repeats the button's condition, so the deletion does not depend on the disabled state
      // alone.
      if (!canDeleteAccount) return
      const maxAge = env.NEXT_PUBLIC_ORY_SESSION_TIMEOUT_PRIVILEGED_OPERATION
      // The session is asked about only in the "ory" mode; other modes go straight to the
      // deletion. With 0 seconds left the person must sign in again, with 1 second left the
      // deletion goes ahead.
      const isTooLate = mode === "ory" && (await getPrivilegedSessionSecondsLeft(ory, maxAge)) <= 0
      if (isTooLate) onReauth()
      else deleteUser()
    }
  })
  return (
    <>
      <SivoDialogHeader>
        <SivoDialogTitle>{t("dialog.title")}</SivoDialogTitle>
        <SivoDialogDescription>{t("dialog.description")}</SivoDialogDescription>
      </SivoDialogHeader>
      <SivoField label={t("dialog.emailInput")}>
        <SivoInput
          type="email"
          autoComplete="off"
          placeholder={email}
          value={typed}
          onChange={({ target }) => setTyped(target.value)}
        />
      </SivoField>
      <SivoDialogFooter>
        <SivoDialogClose asChild>
          <SivoButton variant="secondary">{t("dialog.cancel")}</SivoButton>
        </SivoDialogClose>
        <SivoButton
          variant="danger"
          isDisabled={!canDeleteAccount}
          isLoading={isPending || isChecking}
          onClick={() => confirm()}
        >
          {t("dialog.confirm")}
        </SivoButton>
      </SivoDialogFooter>
    </>
  )
}

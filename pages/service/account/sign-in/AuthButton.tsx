/*
 * Two buttons that look like links to the sign-in pages but start the app's own sign-in by sending
 * an auth command. Both go through one inner button and differ in address, method, text and look.
 */
import { SivoButton, type SivoButtonProps } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useSendAuthCommand } from "../commands/useSendAuthCommand.ts"

type AuthButtonProps = Omit<SivoButtonProps, "href" | "onClick" | "children">

interface TargetProps extends SivoButtonProps {
  readonly method: "login" | "register"
}

/** Here the app signs people in itself; the address is for what the link says of itself. */
function AuthButton({ method, ...props }: TargetProps) {
  const send = useSendAuthCommand()
  return (
    <SivoButton
      {...props}
      onClick={(event) => {
        // Without this the window would follow the address and leave the page.
        event.preventDefault()
        send({ type: "start", method, source: "auth_button" })
      }}
    />
  )
}

/**
 * A caller may replace the ghost variant, since its props come later, but not the address or the
 * method.
 */
export function LoginButton(props: AuthButtonProps) {
  const t = useTranslations("Chat.auth")
  return (
    <AuthButton variant="ghost" {...props} href="/login" method="login">
      {t("sign_in_text")}
    </AuthButton>
  )
}

export function SignUpButton(props: AuthButtonProps) {
  const t = useTranslations("Chat.auth")
  return (
    <AuthButton {...props} href="/signup" method="register">
      {t("sign_up_text")}
    </AuthButton>
  )
}

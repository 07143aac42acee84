/*
 * Asks for a credential in a dialog, either a new one or an existing one to be entered again. The
 * dialog chooses its words by that and by whether the connector signs in through the browser, then
 * leaves the input to AddCredentialsForm, which gets all the props.
 */
import { getConnectorAuthFlow } from "#shared/records/connectors/authFlow.ts"
import type { ConnectionCredential, Connector } from "#shared/records/connectors/Connector.ts"
import {
  IconKey,
  SivoDialog,
  SivoDialogContent,
  SivoDialogDescription,
  SivoDialogTitle
} from "../../../../base/design-system/index.ts"
import { useLocale, useTranslations } from "../../../../base/i18n/index.ts"
import { getLocalizedConnectorName } from "../../../../parts/connectors/index.ts"
import { AddCredentialsForm } from "./AddCredentialsForm.tsx"

export interface AddCredentialDialogProps {
  readonly connector: Connector
  /** The one to enter again; null adds another. */
  readonly credential: ConnectionCredential | null
  /** Where the connector wants a sign-in in the browser. */
  readonly onSignIn: (credential: { readonly name: string; readonly title: string }) => void
  /**
   * The parent has to stop rendering the dialog here, as it does not close by itself.
   */
  readonly onClose: () => void
}

/** Adds a credential beside those that a connector has, or renews one of them. */
export function AddCredentialDialog(props: AddCredentialDialogProps) {
  const { connector, credential, onClose } = props
  const t = useTranslations("Shared.connectors.credentials.add")
  const name = { connector: getLocalizedConnectorName(connector, useLocale()) }
  // Worked out once, so that the description and the form agree on the way to sign in.
  const isOAuth = getConnectorAuthFlow(connector.supported_auth_methods) === "oauth"
  // Open for as long as it is mounted. A change to false calls onClose, while a change to true is
  // ignored.
  return (
    <SivoDialog open onOpenChange={(isOpen) => isOpen || onClose()}>
      <SivoDialogContent>
        <AddCredentialsImage />
        <SivoDialogTitle className="wrap-anywhere">
          {t(credential ? "titleAgain" : "title", name)}
        </SivoDialogTitle>
        <SivoDialogDescription className="wrap-anywhere">
          {t(isOAuth ? "descriptionSignIn" : "description", name)}
        </SivoDialogDescription>
        <AddCredentialsForm {...props} isOAuth={isOAuth} />
      </SivoDialogContent>
    </SivoDialog>
  )
}

/**
 * Hidden from screen readers, as the title already says what the dialog is for.
 */
const AddCredentialsImage = () => (
  <span
    aria-hidden
    className="flex size-12 items-center justify-center rounded-card-md bg-basic-yellow-subtle"
  >
    <IconKey size={24} className="icon-accent" />
  </span>
)

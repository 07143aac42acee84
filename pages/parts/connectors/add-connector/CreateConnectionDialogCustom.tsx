import { useId } from "react"
import { useWatch } from "react-hook-form"
import type { Connector } from "#shared/records/connectors/Connector.ts"
import {
  SivoButton,
  SivoCheckbox,
  SivoCheckboxContainer,
  SivoCheckboxLabel,
  SivoDialogDescription,
  SivoDialogFooter,
  SivoDialogTitle,
  SivoForm,
  SivoFormField,
  SivoInput
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { SecretInput } from "../connect/SecretInput.tsx"
import { AuthMethodCombobox } from "./AuthMethodCombobox.tsx"
import { SectionHeader } from "./SectionHeader.tsx"
import { hasUrlCredentials } from "./urlCredentials.ts"
import { UrlCredentialWarning } from "./UrlCredentialWarning.tsx"
import { useAutoTitle } from "./useAutoTitle.ts"
import { useCreateConnector } from "./useCreateConnector.ts"

export interface CreateConnectionDialogCustomProps {
  readonly onAdded: (connector: Connector) => void
  readonly onClose: () => void
}

/** In a dialog: adds the server at an address. */
export function CreateConnectionDialogCustom({
  onAdded,
  onClose
}: CreateConnectionDialogCustomProps) {
  const t = useTranslations("Shared.connectors.addConnector")
  const {
    form,
    serverDetectedAuthType,
    isVerifying,
    add,
    handleAuthTypeChange,
    handleServerChange
  } = useCreateConnector(onAdded)
  const { refreshAutoTitle, titleInputProps } = useAutoTitle(form, "title", "server")
  const [server, authType, advancedOAuth] = useWatch({
    control: form.control,
    name: ["server", "authType", "advancedOAuth"]
  })
  const warningId = useId()
  const hasWarning = hasUrlCredentials(server.trim())
  return (
    <>
      <SivoDialogTitle>{t("title")}</SivoDialogTitle>
      <SivoDialogDescription>{t("description")}</SivoDialogDescription>
      <SivoForm form={form} onSubmit={add}>
        <SectionHeader index={1} label={t("step_server")} />
        <SivoFormField form={form} name="server" label={t("server")}>
          <SivoInput
            {...form.register("server", {
              onChange(event: { readonly target: { readonly value: string } }) {
                handleServerChange()
                refreshAutoTitle(event.target.value.trim())
              }
            })}
            type="url"
            dir="ltr"
            autoFocus
            autoComplete="off"
            spellCheck={false}
            placeholder={t("server_placeholder")}
            {...(hasWarning && { "aria-describedby": warningId })}
          />
        </SivoFormField>
        {hasWarning && <UrlCredentialWarning id={warningId} />}
        <SivoFormField form={form} name="title" label={t("name")}>
          <SivoInput {...titleInputProps} dir="auto" maxLength={200} autoComplete="off" />
        </SivoFormField>
        <SectionHeader index={2} label={t("step_sign_in")} />
        <SivoFormField form={form} name="authType" label={t("authenticationMethodLabel")}>
          <AuthMethodCombobox
            value={authType}
            serverDetectedAuthType={serverDetectedAuthType}
            isVerifying={isVerifying}
            onValueChange={handleAuthTypeChange}
          />
        </SivoFormField>
        {authType === "HTTP" && (
          <div className="grid gap-x-3 sm:grid-cols-2">
            <SivoFormField form={form} name="headerName" label={t("header_name")}>
              <SivoInput {...form.register("headerName")} dir="ltr" spellCheck={false} />
            </SivoFormField>
            <SivoFormField form={form} name="headerValue" label={t("header_value")}>
              <SecretInput
                {...form.register("headerValue")}
                placeholder={t("header_value_placeholder")}
              />
            </SivoFormField>
          </div>
        )}
        {authType === "OAUTH2" && (
          <SivoCheckboxContainer>
            <SivoCheckbox
              checked={advancedOAuth}
              onCheckedChange={(isOpen) => form.setValue("advancedOAuth", isOpen === true)}
            />
            <SivoCheckboxLabel>{t("advanced")}</SivoCheckboxLabel>
          </SivoCheckboxContainer>
        )}
        {authType === "OAUTH2" && advancedOAuth && (
          <div className="grid gap-x-3 sm:grid-cols-2">
            <SivoFormField form={form} name="clientId" label={t("client_id")}>
              <SivoInput {...form.register("clientId")} dir="ltr" spellCheck={false} />
            </SivoFormField>
            <SivoFormField form={form} name="clientSecret" label={t("client_secret")}>
              <SecretInput {...form.register("clientSecret")} placeholder={t("optional")} />
            </SivoFormField>
          </div>
        )}
        <SivoDialogFooter>
          <SivoButton variant="secondary" onClick={onClose}>
            {t("cancel")}
          </SivoButton>
          <SivoButton type="submit" isLoading={form.formState.isSubmitting}>
            {t("add")}
          </SivoButton>
        </SivoDialogFooter>
      </SivoForm>
    </>
  )
}

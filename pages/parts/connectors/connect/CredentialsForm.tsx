/*
 * Renders one input for each credential field that the connector's auth methods call for, and
 * saves them together. Field definitions and typed values are separate arrays joined by index,
 * from the defaults through the input names to the request. A successful save ends in onConnected;
 * clearing the stored credential ends in onClose. After a failure neither is called, so the form
 * stays open.
 */
import { useMemo } from "react"
import { z } from "zod"
import type { Connector } from "#shared/records/connectors/Connector.ts"
import { DEFAULT_CREDENTIALS_NAME } from "#shared/records/connectors/credentialFields.ts"
import {
  SivoButton,
  SivoDialogFooter,
  SivoForm,
  SivoFormField,
  toast,
  useSivoForm
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useCreateCredentials, useDeleteCredential } from "../data/connectionMutations.ts"
import { addDefaultIntegration } from "../data/defaultIntegrations.ts"
import { getConnectionFields } from "../model/connectionFields.ts"
import { toAuthCredentialValue } from "../model/credentialFields.ts"
import { CredentialInput } from "./CredentialInput.tsx"
import { trackConnect } from "./useConnect.ts"
import { useCredentialSaveErrorToast } from "./useCredentialSaveErrorToast.ts"

/**
 * Each value is required, and trimming comes before the length check, so "  " is refused. An empty
 * array passes.
 */
const schema = z.object({ values: z.array(z.string().trim().min(1)) })

export interface CredentialsFormProps {
  readonly connector: Connector
  readonly onConnected: () => void
  readonly onClose: () => void
}

/** Asks for what a connector's server wants to know. It stays there until the server has taken it. */
export function CredentialsForm({ connector, onConnected, onClose }: CredentialsFormProps) {
  const t = useTranslations("Connections.myConnections.MCPConnectionModal")
  const { id: integrationId, supported_auth_methods, connection_credentials } = connector
  const fields = useMemo(
    () => getConnectionFields(supported_auth_methods),
    [supported_auth_methods]
  )
  // Starts with one empty string per field: two fields give ["", ""]. The value at an index
  // belongs to the field at that index, so both must keep the same order and length.
  const form = useSivoForm({ schema, defaultValues: { values: fields.map(() => "") } })
  const { mutateAsync: createCredentials } = useCreateCredentials()
  const { mutate: deleteCredential, isPending: isClearing } = useDeleteCredential()
  const showSaveError = useCredentialSaveErrorToast()

  const save = async ({ values }: z.infer<typeof schema>): Promise<void> => {
    // Tracked before the request, so attempts that fail are counted too.
    trackConnect(connector)
    try {
      await createCredentials({
        integrationId,
        credentialFields: fields.map((field, index) =>
          toAuthCredentialValue({ ...field, value: values[index] ?? "" })
        )
      })
    } catch (error) {
      // Returning here skips the default integration, the success toast and onConnected.
      showSaveError(error, t("tokenConnectionFailed"))
      return
    }
    // Added only after the server has taken the credentials, whereas useConnect adds its connector
    // before connecting.
    addDefaultIntegration(integrationId)
    toast.success(t("tokenConnected"))
    onConnected()
  }
  // Deletes just the credential stored under the default name and closes without reporting a
  // connection.
  const clear = (): void =>
    deleteCredential(
      { integrationId, credentialName: DEFAULT_CREDENTIALS_NAME },
      {
        onSuccess() {
          toast.success(t("cleared"))
          onClose()
        },
        onError: () => void toast.error(t("clear_failed"))
      }
    )

  // Credentials under other names do not count: a connector that has only one called "work" shows
  // no clear button.
  const canClear = connection_credentials.some(({ name }) => name === DEFAULT_CREDENTIALS_NAME)
  return (
    <SivoForm
      form={form}
      onSubmit={save}
      onInvalid={() => void toast.error(t("tokenConnectionFailed"))}
    >
      {fields.map((field, index) => {
        // The path into the schema's array, such as "values.0" for the first field; "as const"
        // keeps it a template literal type that the form can check.
        const name = `values.${index}` as const
        return (
          <SivoFormField
            key={field.id}
            form={form}
            name={name}
            label={field.kind === "bearer_token" ? t("token") : field.label}
          >
            <CredentialInput {...form.register(name)} field={field} autoFocus={index === 0} />
          </SivoFormField>
        )
      })}
      <SivoDialogFooter>
        {canClear && (
          <SivoButton variant="ghost" className="sm:me-auto" isLoading={isClearing} onClick={clear}>
            {t("clear")}
          </SivoButton>
        )}
        <SivoButton variant="secondary" onClick={onClose}>
          {t("cancel")}
        </SivoButton>
        <SivoButton type="submit" isLoading={form.formState.isSubmitting}>
          {t("connect")}
        </SivoButton>
      </SivoDialogFooter>
    </SivoForm>
  )
}

/*
 * Collects what is needed to add a credential to a connector or to change one that exists, then
 * saves it or starts a sign-in. With OAuth there are no value fields and no save request from
 * here: a name and the title go to `onSignIn`, and the form closes. Otherwise the connector's auth
 * methods give the fields, the typed values are matched to them by position, and the create or
 * update mutation takes the result. Whether `credential` is set decides between those two, and
 * `useSharingScope` whether a box for sharing is offered.
 */
import { useMemo, useState } from "react"
import { z } from "zod"
import type { ConsumerType, IntegrationVisibility } from "#shared/records/connectors/Connector.ts"
import {
  SivoButton,
  SivoCheckbox,
  SivoCheckboxContainer,
  SivoCheckboxLabel,
  SivoDialogFooter,
  SivoForm,
  SivoFormField,
  SivoInput,
  toast,
  useSivoForm
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import {
  CredentialInput,
  useCredentialSaveErrorToast,
  useCreateCredential,
  useUpdateCredential,
  getConnectionFields,
  getSharingScope,
  toAuthCredentialValue,
  slugifyCredentialName
} from "../../../../parts/connectors/index.ts"
import { usePermission } from "../../../../service/account/index.ts"
import { useGetCredentialTitle } from "../connections/credentialLabels.ts"
import type { AddCredentialDialogProps } from "./AddCredentialDialog.tsx"

/**
 * Strings are trimmed before their length is checked, so a title of three spaces counts as empty
 * and is refused. An empty `values` list passes, which the OAuth case needs because it has no
 * fields.
 */
const schema = z.object({
  title: z.string().trim().min(1).max(200),
  values: z.array(z.string().trim().min(1))
})

interface AddCredentialsFormProps extends AddCredentialDialogProps {
  readonly isOAuth: boolean
}

/** What was typed stays there until the connector's server has taken it. */
export function AddCredentialsForm({
  connector,
  credential,
  isOAuth,
  onSignIn,
  onClose
}: AddCredentialsFormProps) {
  const t = useTranslations("Shared.connectors.credentials.add")
  const getTitle = useGetCredentialTitle()
  const { supported_auth_methods, connection_credentials: credentials } = connector
  // Values are tied to fields by index alone, so the defaults, the inputs and `save` must all go
  // through this same list in the same order.
  const fields = useMemo(
    () => (isOAuth ? [] : getConnectionFields(supported_auth_methods)),
    [isOAuth, supported_auth_methods]
  )
  const form = useSivoForm({
    schema,
    defaultValues: {
      title: credential ? getTitle(credential) : "",
      values: fields.map(() => "")
    }
  })
  const { mutateAsync: createCredential } = useCreateCredential()
  const { mutateAsync: updateCredential } = useUpdateCredential()
  const showSaveError = useCredentialSaveErrorToast()
  const sharingScope = useSharingScope(connector.visibility)
  // Starts from the scope that the credential already has, so an edit that leaves the box alone
  // sends the same scope back. A new one starts as the person's own.
  const [consumerType, setConsumerType] = useState<ConsumerType>(credential?.scope ?? "User")

  const save = async ({ title, values }: z.infer<typeof schema>): Promise<void> => {
    const existingNames = credentials.map(({ name }) => name)
    // An existing credential keeps its name even when the title changes, because the update is
    // sent under that name. A new one gets a name made from the title, with the names already
    // taken at hand.
    const name = credential?.name ?? slugifyCredentialName(title, existingNames)
    // The consumer type is not passed on here, which is why the box for sharing is hidden for
    // OAuth as well.
    if (isOAuth) {
      onSignIn({ name, title })
      onClose()
      return
    }
    try {
      await (credential ? updateCredential : createCredential)({
        integrationId: connector.id,
        name,
        title,
        credentialFields: fields.map((field, index) =>
          toAuthCredentialValue({ ...field, value: values[index] ?? "" })
        ),
        consumerType
      })
    } catch (error) {
      showSaveError(error, t("createError"))
      return
    }
    toast.success(t("createSuccess"))
    onClose()
  }

  return (
    <SivoForm form={form} onSubmit={save} onInvalid={() => void toast.error(t("incomplete"))}>
      <SivoFormField form={form} name="title" label={t("name")}>
        <SivoInput
          {...form.register("title")}
          autoFocus={!credential}
          placeholder={t("namePlaceholder")}
        />
      </SivoFormField>
      {fields.map((field, index) => {
        // The path leads to one entry of the array: the second field registers as `values.1`, and
        // `save` reads it back as `values[1]`.
        const name = `values.${index}` as const
        return (
          <SivoFormField
            key={field.id}
            form={form}
            name={name}
            label={field.kind === "bearer_token" ? t("token") : field.label}
          >
            <CredentialInput
              {...form.register(name)}
              field={field}
              autoFocus={credential !== null && index === 0}
            />
          </SivoFormField>
        )
      })}
      {!isOAuth && sharingScope && (
        <SivoCheckboxContainer>
          <SivoCheckbox
            checked={consumerType === sharingScope}
            onCheckedChange={(isShared) =>
              setConsumerType(isShared === true ? sharingScope : "User")
            }
          />
          <SivoCheckboxLabel>
            {t(`shareCheckbox.${sharingScope === "Workspace" ? "shared_workspace" : "shared_org"}`)}
          </SivoCheckboxLabel>
        </SivoCheckboxContainer>
      )}
      <SivoDialogFooter>
        <SivoButton variant="secondary" onClick={onClose}>
          {t("cancel")}
        </SivoButton>
        <SivoButton type="submit" isLoading={form.formState.isSubmitting}>
          {t(isOAuth ? "signIn" : "save")}
        </SivoButton>
      </SivoDialogFooter>
    </SivoForm>
  )
}

/** Undefined as well for people who may not share connectors. */
function useSharingScope(visibility: IntegrationVisibility): ConsumerType | undefined {
  const scope = getSharingScope(visibility)
  // A hook has to run on each render, so a permission is asked for even when there is no scope to
  // share to; the result is then undefined either way. Until an answer is there, the default of
  // false keeps the box away.
  const [isPermitted = false] = usePermission(
    scope === "Workspace"
      ? ["workspace", "share_connector_to_workspace"]
      : ["organization", "share_connector_to_org"]
  )
  return isPermitted ? scope : undefined
}

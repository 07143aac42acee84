import { useEffect, useMemo, useState } from "react"
import { useWatch } from "react-hook-form"
import { z } from "zod"
import type { Connector } from "#shared/records/connectors/Connector.ts"
import type { DetectedAuthMethod } from "#shared/service/connectors.ts"
import { useSivoForm, useSivoStableCallback } from "../../../base/design-system/index.ts"
import { asCode, useTranslations } from "../../../base/i18n/index.ts"
import { useCreateConnector as useCreate, useVerifyServer } from "../data/connectionMutations.ts"
import { useIsConnectorNameTaken } from "../data/useIsConnectorNameTaken.ts"
import {
  authTypes,
  findServerProblem,
  getAuthDetectionTransition,
  toConnectorServer,
  type AuthType,
  type ServerValues
} from "./authDetection.ts"

/** In milliseconds: no server is asked for each letter of its address. */
const typingPause = 500

const isServerAddress = (server: string): boolean =>
  /^https?:$/.test(URL.parse(server)?.protocol ?? "")

/** The form for a server of the user's own. Once its address is there, the server says the rest. */
export function useCreateConnector(onAdded: (connector: Connector) => void) {
  const t = useTranslations("Shared.connectors.addConnector")
  const schema = useMemo(() => toSchema(t), [t])
  const form = useSivoForm({
    schema,
    defaultValues: {
      server: "",
      title: "",
      authType: "" as AuthType | "",
      headerName: "Authorization",
      headerValue: "",
      clientId: "",
      clientSecret: "",
      advancedOAuth: false
    }
  })
  const { mutateAsync: verifyServer } = useVerifyServer()
  const { mutateAsync: create } = useCreate()
  const isNameTaken = useIsConnectorNameTaken()
  const server = useWatch({ control: form.control, name: "server" }).trim()
  /** Each of these holds for one address: another server may want something else. */
  const [detected, setDetected] = useState<{ server: string; authMethod: DetectedAuthMethod }>()
  const [verified, setVerified] = useState("")
  const [decided, setDecided] = useState("")
  const serverDetectedAuthType = detected?.server === server ? detected.authMethod : null

  const follow = (authMethod: DetectedAuthMethod): void => {
    setDetected({ server, authMethod })
    if (decided === server) return
    const { nextAuthType, shouldOpenOAuthAdvanced } = getAuthDetectionTransition(
      authMethod,
      form.getValues("authType") || null
    )
    if (nextAuthType) form.setValue("authType", nextAuthType)
    if (shouldOpenOAuthAdvanced) form.setValue("advancedOAuth", true)
  }
  const followServer = useSivoStableCallback((asked: string, authMethod: DetectedAuthMethod) => {
    // The user may have typed on meanwhile.
    if (asked === server) follow(authMethod)
  })
  const detect = useSivoStableCallback(async (asked: string): Promise<void> => {
    setVerified(asked)
    try {
      followServer(asked, (await verifyServer({ server: asked })).authMethod)
    } catch {
      // Whoever adds the server hears of it.
    } finally {
      setVerified((current) => (current === asked ? "" : current))
    }
  })
  useEffect(() => {
    const timer = isServerAddress(server)
      ? setTimeout(() => void detect(server), typingPause)
      : undefined
    return () => clearTimeout(timer)
  }, [server, detect])

  const add = async (values: z.infer<typeof schema>): Promise<void> => {
    const request = toConnectorServer(values)
    try {
      if (await isNameTaken(values.title)) {
        form.setError("title", { message: t("errors.name_taken") }, { shouldFocus: true })
        return
      }
      const verification = await verifyServer(request)
      const problem = findServerProblem(verification, request)
      if (!problem) {
        onAdded(await create({ ...request, title: values.title }))
        return
      }
      follow(verification.authMethod)
      form.setError(
        problem.field,
        { message: t(`errors.${problem.reason}`, { ending: asCode("/mcp") }) },
        { shouldFocus: true }
      )
    } catch {
      form.setError("root", { message: t("failed") })
    }
  }

  /** What another server has asked for is no choice of the user's. */
  const handleServerChange = (): void => {
    if (decided === "" && form.getValues("headerValue") === "") form.setValue("authType", "")
  }

  const handleAuthTypeChange = (authType: AuthType): void => {
    form.setValue("authType", authType)
    if (form.formState.isSubmitted) void form.trigger(["headerName", "headerValue", "clientId"])
    setDecided(server)
    if (authType !== "HTTP" && serverDetectedAuthType === "OAUTH2_CLIENT_INFO_REQUIRED") {
      form.setValue("advancedOAuth", true)
    }
  }

  return {
    form,
    serverDetectedAuthType,
    isVerifying: verified === server && server !== "",
    add,
    handleAuthTypeChange,
    handleServerChange
  }
}

const toSchema = (t: ReturnType<typeof useTranslations<"Shared.connectors.addConnector">>) =>
  z
    .object({
      server: z.string().trim().refine(isServerAddress, t("errors.server")),
      title: z.string().trim().min(1, t("errors.name")).max(200),
      authType: z.enum([...authTypes, ""]),
      headerName: z.string().trim(),
      headerValue: z.string().trim(),
      clientId: z.string().trim(),
      clientSecret: z.string().trim(),
      advancedOAuth: z.boolean()
    })
    .superRefine(({ authType, headerName, headerValue }: ServerValues, context) => {
      if (authType !== "HTTP") return
      const refuse = (field: keyof ServerValues, message: string) =>
        context.addIssue({ code: "custom", path: [field], message })
      if (!/^[\w!#$%&'*+.^`|~-]+$/.test(headerName)) refuse("headerName", t("errors.header_name"))
      if (headerValue === "") refuse("headerValue", t("errors.header_missing"))
    })

/*
 * Lets somebody choose how much the agent may do unasked. ApprovalPolicyControl only shows the
 * policies it gets and reports a choice. SessionApprovalPolicy joins it to a begun session: it
 * reads the policies, sends a change to the service and puts the answer into the query cache, from
 * which the next render takes its value.
 */
import { useMutation } from "@tanstack/react-query"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { codeTrpcKeys, useCodeTRPC } from "../../../service/code-procedures/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import { ApprovalPolicyIcon } from "../../../talk/composer/index.ts"
import { ComposerChoice } from "../../pieces/index.ts"
import { useListApprovalPolicies } from "./sessionConfigReads.ts"

/**
 * Those that have translations. Others still appear in the list, under their bare id and without a
 * description.
 */
const knownPolicies = ["ask", "auto", "full"] as const

export interface ApprovalPolicyControlProps {
  readonly policies: readonly string[]
  readonly value: string
  readonly onChange: (policy: string) => void
  readonly onCloseAutoFocus?: (event: Event) => void
}

/** What the agent may do without asking. */
export function ApprovalPolicyControl({
  policies,
  value,
  onChange,
  onCloseAutoFocus
}: ApprovalPolicyControlProps) {
  const t = useTranslations("Code.composer.approval")
  const describe = (policy: string) => {
    // find gives back the literal type rather than a plain string, so the translation keys below
    // can be checked by type.
    const known = knownPolicies.find((one) => one === policy)
    return {
      value: policy,
      name: known ? t(`policies.${known}`) : policy,
      description: known && t(`descriptions.${known}`)
    }
  }
  return (
    <ComposerChoice
      label={t("name")}
      icon={<ApprovalPolicyIcon policyId={value} />}
      value={value}
      valueName={describe(value).name}
      options={policies.map(describe)}
      onChange={onChange}
      onCloseAutoFocus={onCloseAutoFocus}
    />
  )
}

export interface SessionApprovalPolicyProps {
  readonly sessionId: string
  readonly hostKind: string
  readonly onCloseAutoFocus?: (event: Event) => void
}

/** Of a session that has begun. It counts from the next step on. */
export function SessionApprovalPolicy({
  sessionId,
  hostKind,
  onCloseAutoFocus
}: SessionApprovalPolicyProps) {
  const t = useTranslations("Code.composer.approval")
  const { data } = useListApprovalPolicies({ hostKind, sessionId })
  const { mutate, variables, isPending } = useMutation(
    useCodeTRPC().sessionConfig.setApprovalPolicy.mutationOptions({
      // One after the other: whoever takes back a right at once must not find it given in the end.
      scope: { id: `rights in ${sessionId}` },
      // The service answers with the policies as they now stand. Storing them under the same host
      // and session as the read above saves another request.
      onSuccess: (policies) =>
        void queryClient.setQueryData(
          codeTrpcKeys.sessionConfig.listApprovalPolicies.queryKey({ hostKind, sessionId }),
          policies
        ),
      onError: () => void toast.error(t("failed"))
    }),
    queryClient
  )
  // Nothing to show before the policies are loaded, and nothing to choose with fewer than two.
  // While a change is on its way the control below shows the wanted policy, and after a failure
  // the stored one again.
  if (!data || data.approvalPolicies.length < 2) return null
  return (
    <ApprovalPolicyControl
      policies={data.approvalPolicies}
      value={isPending ? variables.approvalPolicy : data.activeApprovalPolicy}
      onChange={(approvalPolicy) => mutate({ sessionId, approvalPolicy })}
      {...(onCloseAutoFocus && { onCloseAutoFocus })}
    />
  )
}

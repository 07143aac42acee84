import { useMutation } from "@tanstack/react-query"
import {
  SivoButton,
  SivoButtonTailIcon,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuRadioGroup,
  SivoDropdownMenuRadioItem,
  SivoDropdownMenuTrigger,
  SivoDropdownMenuTriggerChevronIcon,
  toast
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { codeTrpcKeys, useCodeTRPC } from "../../../service/code-procedures/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import { ApprovalPolicyIcon } from "../../../talk/composer/index.ts"
import { useListApprovalPolicies } from "./sessionConfigReads.ts"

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
  const nameOf = (policy: string): string => {
    const known = knownPolicies.find((one) => one === policy)
    return known ? t(`policies.${known}`) : policy
  }
  return (
    <SivoDropdownMenu>
      <SivoDropdownMenuTrigger asChild>
        <SivoButton
          variant="ghost"
          aria-label={`${t("name")}: ${nameOf(value)}`}
          className="min-w-0 shrink"
        >
          <ApprovalPolicyIcon policyId={value} />
          <span className="truncate @max-sm/chat-input-row:hidden">{nameOf(value)}</span>
          <SivoButtonTailIcon icon={SivoDropdownMenuTriggerChevronIcon} />
        </SivoButton>
      </SivoDropdownMenuTrigger>
      <SivoDropdownMenuContent align="start" {...(onCloseAutoFocus && { onCloseAutoFocus })}>
        <SivoDropdownMenuRadioGroup value={value} onValueChange={onChange}>
          {policies.map((policy) => {
            const known = knownPolicies.find((one) => one === policy)
            return (
              <SivoDropdownMenuRadioItem
                key={policy}
                value={policy}
                description={known && t(`descriptions.${known}`)}
              >
                {nameOf(policy)}
              </SivoDropdownMenuRadioItem>
            )
          })}
        </SivoDropdownMenuRadioGroup>
      </SivoDropdownMenuContent>
    </SivoDropdownMenu>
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
      onSuccess: (policies) =>
        void queryClient.setQueryData(
          codeTrpcKeys.sessionConfig.listApprovalPolicies.queryKey({ hostKind, sessionId }),
          policies
        ),
      onError: () => void toast.error(t("failed"))
    }),
    queryClient
  )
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

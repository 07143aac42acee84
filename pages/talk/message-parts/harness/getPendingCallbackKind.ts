const kinds = {
  ask_user_permission: "ask_user_confirmation",
  await_desktop_approval: "ask_user_confirmation",
  client_tool_call: "ask_user_question",
  ask_user_confirmation: "ask_user_confirmation",
  ask_enable_connector: "ask_enable_connector",
  ask_user_question: "ask_user_question",
  ask_retry_or_continue_rate_limit: "ask_retry_or_continue_rate_limit",
  collect_workflow_input: "collect_workflow_input",
  delegate_workflow_execution: "delegate_workflow_execution"
} as const

export type PendingCallbackKind = (typeof kinds)[keyof typeof kinds]

/** What the user is asked for; nothing for a callback that this version does not know. */
export function getPendingCallbackKind(callbackName: string): PendingCallbackKind | undefined {
  return Object.hasOwn(kinds, callbackName) ? kinds[callbackName as keyof typeof kinds] : undefined
}

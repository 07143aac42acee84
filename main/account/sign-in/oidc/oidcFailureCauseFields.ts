export function oidcFailureCauseFields(_cause: unknown): Readonly<Record<string, unknown>> {
  return {}
}

/** What the filters read of an event, as the reporter's format has it. */
export interface ReportedEvent {
  readonly message?: string | undefined
  readonly logentry?: { readonly message?: string | undefined } | undefined
  readonly exception?:
    | {
        readonly values?:
          | readonly { readonly type?: string | undefined; readonly value?: string | undefined }[]
          | undefined
      }
    | undefined
  readonly extra?: Readonly<Record<string, unknown>> | undefined
  readonly fingerprint?: readonly string[] | undefined
}

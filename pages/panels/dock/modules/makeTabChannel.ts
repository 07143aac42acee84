interface SessionRequest {
  readonly codeSessionId: string
}

type Listener<Request, Result> = (request: Request) => Promise<Result>

export const tabUnavailable = { status: "unavailable" } as const

/** Leads one kind of request to the page of the session that it names, one listener for each. */
export function makeTabChannel<Request extends SessionRequest, Result>(
  decode: (input: unknown) => Promise<Request>,
  encode: (result: Result) => unknown
) {
  const listeners = new Map<string, Listener<Request, Result>>()
  return {
    dispatch: async (input: unknown): Promise<unknown> => {
      const request = await decode(input)
      const listener = listeners.get(request.codeSessionId)
      return listener ? encode(await listener(request)) : tabUnavailable
    },
    subscribe: (codeSessionId: string, listener: Listener<Request, Result>): (() => void) => {
      listeners.set(codeSessionId, listener)
      return () => {
        // Another one may have taken its place meanwhile.
        if (listeners.get(codeSessionId) === listener) listeners.delete(codeSessionId)
      }
    }
  }
}

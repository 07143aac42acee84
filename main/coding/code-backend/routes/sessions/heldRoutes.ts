import type { CodeContract } from "#shared/service/code/routes/codeContract.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import type { CodeImplementation } from "../../contract/implementCodeContract.ts"
import type { AnswerOf, InputOf } from "../../contract/operations.ts"
import { notServedByThisHost } from "../../errors/refusals.ts"
import type { LocalSessions } from "../../local/LocalCode.ts"
import type { SessionSources } from "../sessionSources.ts"

type Sessions = CodeContract["sessions"]
export type SessionRoutes = CodeImplementation<Sessions>

/** Operations of this machine that have the input and the answer of the route of their name. */
type LocalName = {
  [Name in keyof LocalSessions & keyof Sessions]: LocalSessions[Name] extends (
    input: InputOf<Sessions[Name]>
  ) => Promise<AnswerOf<Sessions[Name]>>
    ? Name
    : never
}[keyof LocalSessions & keyof Sessions]

type Operation = (input: unknown) => Promise<unknown>
type Call = Parameters<SessionRoutes[LocalName]>[0]

/** Makes the routes that whoever has the session answers. */
export function heldRoutes(sources: SessionSources) {
  const make =
    <Name extends LocalName>(name: Name, askCloud: (call: Call) => unknown) =>
    async (call: Call): Promise<AnswerOf<Sessions[Name]>> => {
      const target = await sources.target(call.ctx, sessionIdOf(call.input))
      if (target.type === "cloud") return askCloud(call) as AnswerOf<Sessions[Name]>
      const operations = target.localCode as unknown as Record<Name, Operation>
      return operations[name](call.input) as Promise<AnswerOf<Sessions[Name]>>
    }
  return {
    held: <Name extends LocalName>(name: Name) =>
      make(name, ({ callCloud }) => callCloud()) as unknown as SessionRoutes[Name],

    /** A session of the cloud is refused, and the cloud hears nothing of it. */
    here: <Name extends LocalName>(name: Name, message: string) =>
      make(name, () => {
        throw notServedByThisHost(message)
      }) as unknown as SessionRoutes[Name],

    /** The answer tells where its session lives. */
    remembering:
      <Argument, Answer extends CodeSession>(resolve: (call: Argument) => Promise<Answer>) =>
      async (call: Argument): Promise<Answer> => {
        const session = await resolve(call)
        sources.remember(session)
        return session
      }
  }
}

export const sessionIdOf = (input: object): string =>
  "sessionId" in input ? (input.sessionId as string) : (input as { readonly id: string }).id

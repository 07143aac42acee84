import { Effect, Option, Schema } from "effect"
import type {
  ModuleCommand,
  OskaModule,
  OskaModuleCommandQuery
} from "#shared/desktop/modules/index.ts"

/** A command with the input that fits what was asked about. */
export type ResolvedCommand<CommandId extends string = string> = Omit<
  ModuleCommand,
  "moduleId" | "commandId"
> & { readonly commandId: CommandId }

export interface OskaModuleCommandResolver<Services = never> {
  readonly queryId: string
  readonly resolve: (input: unknown) => Effect.Effect<readonly ResolvedCommand[], never, Services>
}

/** Answers one query for a module. An input that does not fit the query has no commands. */
export function defineOskaModuleCommandResolver<Module extends OskaModule, Input, Services>(
  _module: Module,
  { id: queryId, input: schema }: OskaModuleCommandQuery<Input>,
  resolve: (
    input: Input
  ) => Effect.Effect<readonly ResolvedCommand<keyof Module["commands"] & string>[], never, Services>
): OskaModuleCommandResolver<Services> {
  const decode = Schema.decodeUnknownOption(Schema.toCodecJson(schema))
  return {
    queryId,
    resolve: (input) =>
      Option.match(decode(input), { onNone: () => Effect.succeed([]), onSome: resolve })
  }
}

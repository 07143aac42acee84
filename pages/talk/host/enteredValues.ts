import type { EnteredValues } from "#shared/records/generated-ui/OpenUiState.ts"
import type { Carried } from "./appContext.ts"

export interface TakenEnteredValues extends Carried {
  readonly blocks: EnteredValues[]
}

/**
 * What has been entered in the interfaces of a chat's answers since its last message. Set by the first
 * interface that is shown: until then there is nothing to take, and nothing to load.
 */
export const enteredValuesSource: { take: ((chatId: string) => TakenEnteredValues) | null } = {
  take: null
}

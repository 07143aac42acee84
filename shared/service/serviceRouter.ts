import { router } from "./procedures.ts"
import { settingsRouter, type SettingsHandlers } from "./settings.ts"
import { userRouter, type UserHandlers } from "./user.ts"

/** By area, what answers the service's procedures. */
export interface ServiceHandlers {
  readonly settings: SettingsHandlers
  readonly user: UserHandlers
}

/** All of the service's procedures. Clients take the type alone. */
export const serviceRouter = (handlers: ServiceHandlers) =>
  router({
    settings: settingsRouter(handlers.settings),
    user: userRouter(handlers.user)
  })

export type ServiceRouter = ReturnType<typeof serviceRouter>

type Areas = ServiceRouter["_def"]["record"]

/** A procedure as clients name it, such as "settings.get". */
export type ProcedurePath = {
  [Area in keyof Areas]: `${Area}.${Extract<keyof Areas[Area], string>}`
}[keyof Areas]

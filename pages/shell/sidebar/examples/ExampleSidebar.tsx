import {
  SivoAppShellLayout,
  SivoAppShellSidebarContent
} from "../../../base/design-system/index.ts"
import { SivoKeybindingProvider } from "../../../base/keybindings/index.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import {
  AppNavigationProvider,
  createAppLinks,
  createAppNavigationLocationStore
} from "../../../service/navigation/index.ts"
import { WorkSidebarContent } from "../lazyContent.ts"

/** Where the window is. */
export const place = createAppNavigationLocationStore({ pathname: "/work", queryString: "" })

const go = (pathname: string): void => place.setState({ pathname, queryString: "" })
const movement = { push: go, replace: go, prefetch: () => {} }
const actions = { ...movement, ...createAppLinks(movement) }

/** The sidebar of the work surface beside an empty page. `answerChatService` tells what stands in it. */
export const ExampleSidebar = () => (
  <ExampleAccount>
    <SivoKeybindingProvider>
      <AppNavigationProvider store={place} actions={actions}>
        <SivoAppShellLayout>
          <SivoAppShellSidebarContent>
            <WorkSidebarContent
              hideNewChat={false}
              newChatMotionLayoutId="new-chat"
              session={aSession()}
            />
          </SivoAppShellSidebarContent>
          page
        </SivoAppShellLayout>
      </AppNavigationProvider>
    </SivoKeybindingProvider>
  </ExampleAccount>
)

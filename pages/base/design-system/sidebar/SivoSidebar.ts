import { Menu, MenuButton, MenuItem, MenuLayoutItem, MenuLayoutSlot, MenuSub } from "./Menu.tsx"
import { MenuFold } from "./MenuFold.tsx"
import { MenuSubActiveIndicator } from "./MenuSubActiveIndicator.tsx"
import { Provider } from "./Provider.tsx"
import { ResizeHandle } from "./ResizeHandle.tsx"
import { Root } from "./Root.tsx"
import { Content, Footer, GroupLabel, Inset, StickyGroupLabel } from "./SidebarParts.tsx"

/** The column at the side of the window, piece by piece: `<SivoSidebar.Menu>`. */
export const SivoSidebar = {
  Provider,
  Root,
  ResizeHandle,
  Content,
  GroupLabel,
  StickyGroupLabel,
  Menu,
  MenuItem,
  MenuLayoutItem,
  MenuLayoutSlot,
  MenuButton,
  MenuFold,
  MenuSub,
  MenuSubActiveIndicator,
  Footer,
  Inset
}

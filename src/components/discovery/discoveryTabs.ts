/** The fixed tabs of Discover. The server's categories follow them. */
import { authService } from '@/services/authService'

/** The labels aren't shown. They are for links that name a tab by its label instead of its id. */
export const discoveryFixedTabs = [
  { id: 'recommend', label: '推荐' },
  { id: 'liked', label: '喜欢' },
  { id: 'follow', label: '关注' },
  { id: 'rank', label: '音粒榜' },
] as const

export const isCategoryTab = (id: string): boolean => id.startsWith('tag_')

/** True for lists that belong to a user. */
export const needsUser = (id: string): boolean => id === 'liked' || id === 'follow'

/** True when the tab has a list for the current user. */
export const canShowTab = (id: string): boolean =>
  id === 'recommend' || isCategoryTab(id) || (needsUser(id) && authService.isAuthenticated())

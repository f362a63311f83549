/** The tabs that Discover always has; the server's categories follow them. */
import { authService } from '@/services/authService'

/** The labels are for links that name a tab by its word. */
export const discoveryFixedTabs = [
  { id: 'recommend', label: '推荐' },
  { id: 'liked', label: '喜欢' },
  { id: 'follow', label: '关注' },
  { id: 'rank', label: '音粒榜' },
] as const

export const isCategoryTab = (id: string): boolean => id.startsWith('tag_')

/** Their lists belong to a user. */
export const needsUser = (id: string): boolean => id === 'liked' || id === 'follow'

/** Whether a list stands behind the tab, for whoever is signed in now. */
export const canShowTab = (id: string): boolean =>
  id === 'recommend' || isCategoryTab(id) || (needsUser(id) && authService.isAuthenticated())

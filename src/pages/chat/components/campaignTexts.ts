/** The app's own campaigns come with Chinese texts only. Two of these texts have translations here. */
import { translate } from '@/locales/translate'

const TEST_TITLE = /^创作者激励活动\s*[(（]\s*测试\s*[)）]$/

export const campaignEntryTitle = (title = ''): string =>
  TEST_TITLE.test(title.trim()) ? translate('chat.chat_campaign_strip.creator_rewards_test') : title

export function campaignEntryActionText(text = ''): string {
  if (text.trim() === '查看活动图片') {
    return translate('chat.chat_campaign_strip.view_event_image')
  }
  return text || translate('chat.chat_campaign_strip.view_rights_and_interests')
}

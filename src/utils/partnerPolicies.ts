/** Where the companies whose services and SDKs the app uses say what they do with the data. */
import { buildEnv } from './buildEnv'

const site = `${buildEnv.H5_BASE_URL}/partners`

export const partnerPolicies = {
  minimax: `${site}/minimax`,
  volcanoEngine: `${site}/volcano-engine`,
  tencentCloud: `${site}/tencent-cloud`,
  tencentAds: `${site}/tencent-ads`,
  wechatSdk: `${site}/wechat-sdk`,
  getui: `${site}/getui`,
  umeng: `${site}/umeng`,
  oceanEngine: `${site}/ocean-engine`,
  crashSdk: `${site}/crash-sdk`,
  zhuoxinId: `${site}/zhuoxin-id`,
  deviceIdentifier: `${site}/device-identifier`,
  chinaMobile: `${site}/china-mobile`,
  chinaUnicom: `${site}/china-unicom`,
  douyinPay: `${site}/douyin-pay`,
  apple: `${site}/apple`,
  appleAdServices: `${site}/apple-ad-services`,
  huawei: `${site}/huawei`,
  huaweiPush: `${site}/huawei-push`,
  honor: `${site}/honor`,
  honorPush: `${site}/honor-push`,
  xiaomiPush: `${site}/xiaomi-push`,
  oppoPush: `${site}/oppo-push`,
  vivoPush: `${site}/vivo-push`,
}

export type PartnerPolicy = keyof typeof partnerPolicies

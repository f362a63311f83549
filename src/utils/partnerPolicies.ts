/** Privacy policies of the companies whose services and SDKs the app uses. */
import { buildEnv } from './buildEnv'

export type PartnerPolicy =
  | 'minimax'
  | 'volcano-engine'
  | 'tencent-cloud'
  | 'tencent-ads'
  | 'wechat-sdk'
  | 'getui'
  | 'umeng'
  | 'ocean-engine'
  | 'crash-sdk'
  | 'zhuoxin-id'
  | 'device-identifier'
  | 'china-mobile'
  | 'china-unicom'
  | 'douyin-pay'
  | 'apple'
  | 'apple-ad-services'
  | 'huawei'
  | 'huawei-push'
  | 'honor'
  | 'honor-push'
  | 'xiaomi-push'
  | 'oppo-push'
  | 'vivo-push'

const ownAddresses = new Map(
  buildEnv.PARTNER_POLICIES.split(',').map((entry) => {
    const [name = '', ...address] = entry.trim().split('=')
    return [name, address.join('=')]
  }),
)

/** Returns the partner's own page if the build names it, else an address of our website that leads there. */
export const partnerPolicy = (name: string): string =>
  ownAddresses.get(name) || `${buildEnv.H5_BASE_URL}/partners/${name}`

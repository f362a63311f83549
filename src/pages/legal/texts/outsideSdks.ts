/** The outside SDKs of the phone builds: their purpose, the data they collect, and their makers. */
import type { ShownKey } from '@/locales/translate'
import type { PartnerPolicy } from '@/utils/partnerPolicies'
import type { Block, Run } from './legalText'

/**
 * Makes one entry out of an SDK's name, its lines and its links. The lines become paragraphs in
 * the order given, and the links always follow them, so a line can't be put below a link.
 * `clausesOf` in legalTexts.test.ts reads properties in written order, which is why `entry` has to
 * stand before `body`: otherwise the name would be counted after its own lines.
 */
function sdk(name: Run, lines: ShownKey[], links: [text: ShownKey, to: PartnerPolicy][]): Block {
  // Each pair holds the key of the words to show and then the name of the policy to open; swapping
  // them would break the link. Entry 13 of the Android list, with seven lines and five pairs, gets
  // a body of twelve blocks. An empty list of pairs leaves just the lines.
  return { entry: name, body: [...lines, ...links.map(([link, to]) => ({ link, to }))] }
}

/**
 * The numbers from 1 to 16 belong to the names and aren't computed, so adding, removing or moving
 * an entry means renumbering the later names in the translations. Entry 9 has its number written
 * here, as its name is `plain` and has no translation key. Some entries share lines: 2 and 3 have
 * the same developer and link, as do 8 and 10, so a change to such a translation shows in both.
 * The list itself has no `only`, so whoever shows it must limit it to Android.
 */
export const androidSdks: Block[] = [
  sdk(
    'legal.privacy_content.text_1_wechat_opensdk_android',
    [
      'legal.privacy_content.sdk_package_name_com_tencent_mm',
      'legal.privacy_content.purpose_of_processing_used_to_support',
      'legal.privacy_content.collection_information_types_device_identifier_such',
      'legal.privacy_content.developer_shenzhen_tencent_computer_system_co',
    ],
    [['legal.privacy_content.sdk_privacy_policy_link_wechat_android', 'wechat-sdk']],
  ),
  sdk(
    'legal.privacy_content.text_2_message_push_sdk_android',
    [
      'legal.privacy_content.sdk_package_name_com_igexin_sdk',
      'legal.privacy_content.purpose_of_processing_push_application_related',
      'legal.privacy_content.collection_information_type_device_information_device',
      'legal.privacy_content.developer_daily_interactive_co_ltd',
    ],
    [['legal.privacy_content.sdk_privacy_policy_link_push_android', 'getui']],
  ),
  sdk(
    'legal.privacy_content.text_3_one_click_authentication_sdk_android',
    [
      'legal.privacy_content.sdk_package_name_com_g_gysdk',
      'legal.privacy_content.processing_purpose_used_to_implement_one',
      'legal.privacy_content.collection_information_type_device_information_device_2',
      'legal.privacy_content.developer_daily_interactive_co_ltd',
    ],
    [['legal.privacy_content.sdk_privacy_policy_link_push_android', 'getui']],
  ),
  sdk(
    'legal.privacy_content.text_4_number_authentication',
    [
      'legal.privacy_content.sdk_package_name_com_cmic_gen',
      'legal.privacy_content.processing_purpose_used_for_one_click',
      'legal.privacy_content.type_of_information_collected_network_type',
      'legal.privacy_content.developer_china_mobile_internet_co_ltd',
    ],
    [['legal.privacy_content.sdk_privacy_policy_link_number_authentication', 'china-mobile']],
  ),
  sdk(
    'legal.privacy_content.text_5_china_unicom_certification_sdk',
    [
      'legal.privacy_content.sdk_package_name_com_unicom_online',
      'legal.privacy_content.processing_purpose_used_for_one_click',
      'legal.privacy_content.type_of_information_collected_network_type_2',
      'legal.privacy_content.developer_unicom_online_information_technology_co',
    ],
    [['legal.privacy_content.sdk_privacy_policy_link_unicom_certification', 'china-unicom']],
  ),
  sdk(
    'legal.privacy_content.text_6_the_mobile_smart_terminal_supplements',
    [
      'legal.privacy_content.sdk_package_name_com_bun_miitmdid',
      'legal.privacy_content.purpose_of_processing_used_to_obtain',
      'legal.privacy_content.types_of_collected_information_device_manufacturer',
      'legal.privacy_content.developer_china_academy_of_information_and',
    ],
    [['legal.privacy_content.sdk_privacy_policy_link_device_identifier', 'device-identifier']],
  ),
  sdk(
    'legal.privacy_content.text_7_tencent_cloud_object_storage_cos',
    [
      'legal.privacy_content.sdk_package_name_com_tencent_qcloud',
      'legal.privacy_content.processing_purpose_used_to_support_the',
      'legal.privacy_content.type_of_information_collected_network_status',
      'legal.privacy_content.developer_shenzhen_tencent_computer_system_co',
    ],
    [['legal.privacy_content.tencent_cloud_privacy_statement', 'tencent-cloud']],
  ),
  sdk(
    'legal.privacy_content.text_8_umeng_mobile_statistics_sdk',
    [
      'legal.privacy_content.sdk_package_name_com_umeng_analytics',
      'legal.privacy_content.purpose_of_processing_used_to_apply',
      'legal.privacy_content.type_of_information_collected_device_identifier',
      'legal.privacy_content.developer_umeng_tongxin_beijing_technology_co',
    ],
    [['legal.privacy_content.sdk_privacy_policy_link_umeng_statistics', 'umeng']],
  ),
  sdk(
    { plain: '（9）Crash SDK' },
    [
      'legal.privacy_content.sdk_package_name_com_uc_crashsdk',
      'legal.privacy_content.processing_purpose_used_for_crash_log',
      'legal.privacy_content.collection_information_types_device_information_operating',
      'legal.privacy_content.developer_guangzhou_dongjing_computer_technology_co',
    ],
    [['legal.privacy_content.sdk_privacy_policy_link_crash_log', 'crash-sdk']],
  ),
  sdk(
    'legal.privacy_content.text_10_umeng_application_performance_monitoring_sdk',
    [
      'legal.privacy_content.sdk_package_name_com_umeng_umcrash',
      'legal.privacy_content.processing_purpose_used_for_application_crash',
      'legal.privacy_content.collection_information_types_device_identifier_oaid',
      'legal.privacy_content.developer_umeng_tongxin_beijing_technology_co',
    ],
    [['legal.privacy_content.sdk_privacy_policy_link_umeng_statistics', 'umeng']],
  ),
  sdk(
    'legal.privacy_content.text_11_massive_engine_conversion_sdk_android',
    [
      'legal.privacy_content.sdk_package_name_com_bytedance_ads',
      'legal.privacy_content.purpose_of_processing_for_attribution_of',
      'legal.privacy_content.type_of_information_collected_device_brand',
      'legal.privacy_content.developer_beijing_juliang_engine_network_technology',
    ],
    [['legal.privacy_content.sdk_privacy_policy_link_conversion_android', 'ocean-engine']],
  ),
  sdk(
    'legal.privacy_content.text_12_zhuoxin_id_sdk',
    [
      'legal.privacy_content.purpose_of_processing_cooperate_with_push_sdk',
      'legal.privacy_content.type_of_information_collected_device_weak',
      'legal.privacy_content.developer_zhonghu_zhi_an_beijing_technology',
    ],
    [['legal.privacy_content.sdk_privacy_policy_link_zhuoxin_id', 'zhuoxin-id']],
  ),
  sdk(
    'legal.privacy_content.text_13_manufacturers_push_sdk_android_offline',
    [
      'legal.privacy_content.processing_purpose_only_used_to_deliver',
      'legal.privacy_content.huawei_push_sdk_com_huawei_hms',
      'legal.privacy_content.honor_push_sdk_may_handle_aaid',
      'legal.privacy_content.xiaomi_push_sdk_may_handle_oaid',
      'legal.privacy_content.oppo_push_sdk_may_handle_registerid',
      'legal.privacy_content.vivo_push_sdk_may_process_device',
      'legal.privacy_content.the_above_mentioned_sdks_are_all',
    ],
    [
      ['legal.privacy_content.huawei_push_sdk_privacy_statement', 'huawei-push'],
      ['legal.privacy_content.honor_push_sdk_privacy_statement', 'honor-push'],
      ['legal.privacy_content.xiaomi_push_sdk_privacy_policy', 'xiaomi-push'],
      ['legal.privacy_content.oppo_push_sdk_personal_information_protection', 'oppo-push'],
      ['legal.privacy_content.vivo_push_sdk_privacy_policy', 'vivo-push'],
    ],
  ),
  sdk(
    'legal.privacy_content.text_14_huawei_hms_ads_identifier_sdk',
    [
      'legal.privacy_content.sdk_package_name_com_huawei_hms',
      'legal.privacy_content.purpose_of_processing_oaid_and_limit',
      'legal.privacy_content.collection_information_type_oaid_limit_advertising',
      'legal.privacy_content.developer_huawei_software_technology_co_ltd',
    ],
    [['legal.privacy_content.huawei_consumer_business_privacy_statement', 'huawei']],
  ),
  sdk(
    'legal.privacy_content.text_15_honor_ads_identifier_sdk',
    [
      'legal.privacy_content.sdk_package_name_com_hihonor_ads',
      'legal.privacy_content.purpose_of_processing_oaid_and_limit',
      'legal.privacy_content.collection_information_type_oaid_limit_advertising',
      'legal.privacy_content.developer_shenzhen_glory_software_technology_co',
    ],
    [['legal.privacy_content.glory_privacy_and_personal_information_protection', 'honor']],
  ),
  sdk(
    'legal.privacy_content.text_16_douyin_payment_opensdk_android_app',
    [
      'legal.privacy_content.sdk_package_name_com_ss_android',
      'legal.privacy_content.provider_douyin_payment_technology_co_ltd',
      'legal.privacy_content.usage_scenario_when_you_agree_to',
      'legal.privacy_content.purpose_of_processing_complete_douyin_payment',
      'legal.privacy_content.type_of_information_collected_device_ip',
      'legal.privacy_content.collection_method_when_you_use_the',
      'legal.privacy_content.permission_description_according_to_the_official',
    ],
    [['legal.privacy_content.douyin_payment_opensdk_privacy_statement', 'douyin-pay']],
  ),
]

/**
 * Numbered on its own from 1 to 8, again within the names; entry 8 is the `plain` one here.
 * Several keys also serve the Android list: entry 5 has the same four lines and the same link as
 * entry 7 there, and differs only in its name. Before rewording a translation for one platform,
 * look for its key in the other list, and give the line a key of its own if the platforms differ.
 * The ending of a key is no guide: entry 6 shows a link text whose key ends in `_android`, the
 * same as entry 11 of the Android list.
 */
export const iosSdks: Block[] = [
  sdk(
    'legal.privacy_content.text_1_apple_apple_in_app_payment',
    [
      'legal.privacy_content.purpose_of_processing_access_apple_s',
      'legal.privacy_content.type_of_information_collected_purchase_receipt',
      'legal.privacy_content.provider_s_company_apple_inc',
    ],
    [['legal.privacy_content.apple_privacy_policy', 'apple']],
  ),
  sdk(
    'legal.privacy_content.text_2_wechat_opensdk_ios',
    [
      'legal.privacy_content.sdk_package_name_com_tencent_mm',
      'legal.privacy_content.purpose_of_processing_to_support_the',
      'legal.privacy_content.collection_information_type_device_network_status',
      'legal.privacy_content.developer_shenzhen_tencent_computer_system_co',
    ],
    [['legal.privacy_content.wechat_open_sdk_personal_information_processing', 'wechat-sdk']],
  ),
  sdk(
    'legal.privacy_content.text_3_message_push_sdk_ios',
    [
      'legal.privacy_content.sdk_package_name_com_getui',
      'legal.privacy_content.purpose_of_processing_push_application_related_2',
      'legal.privacy_content.collection_information_type_necessary_push_association',
      'legal.privacy_content.developer_daily_interactive_co_ltd',
    ],
    [['legal.privacy_content.personal_twitter_user_privacy_policy', 'getui']],
  ),
  sdk(
    'legal.privacy_content.text_4_umeng_mobile_statistics_sdk',
    [
      'legal.privacy_content.sdk_package_name_com_umeng_analytics',
      'legal.privacy_content.purpose_of_processing_used_for_application',
      'legal.privacy_content.type_of_information_collected_device_identifier_2',
      'legal.privacy_content.developer_umeng_tongxin_beijing_technology_co',
    ],
    [['legal.privacy_content.umeng_privacy_policy', 'umeng']],
  ),
  sdk(
    'legal.privacy_content.text_5_tencent_cloud_object_storage_cos',
    [
      'legal.privacy_content.sdk_package_name_com_tencent_qcloud',
      'legal.privacy_content.processing_purpose_used_to_support_the',
      'legal.privacy_content.type_of_information_collected_network_status',
      'legal.privacy_content.developer_shenzhen_tencent_computer_system_co',
    ],
    [['legal.privacy_content.tencent_cloud_privacy_statement', 'tencent-cloud']],
  ),
  sdk(
    'legal.privacy_content.text_6_massive_engine_conversion_sdk_ios',
    [
      'legal.privacy_content.sdk_module_bdasignalsdk',
      'legal.privacy_content.purpose_of_processing_for_attribution_of',
      'legal.privacy_content.type_of_information_collected_device_brand_2',
      'legal.privacy_content.developer_beijing_juliang_engine_network_technology',
    ],
    [['legal.privacy_content.sdk_privacy_policy_link_conversion_android', 'ocean-engine']],
  ),
  sdk(
    'legal.privacy_content.text_7_tencent_advertising_guangdiantong_conversion_sdk',
    [
      'legal.privacy_content.sdk_module_gdtaction_2_1_4',
      'legal.privacy_content.purpose_of_processing_read_caid_after',
      'legal.privacy_content.collect_information_types_caid_idfv_and',
      'legal.privacy_content.developer_shenzhen_tencent_computer_system_co',
    ],
    [
      [
        'legal.privacy_content.guangdiantong_transformation_ios_sdk_development_guidelines',
        'tencent-ads',
      ],
    ],
  ),
  sdk(
    { plain: '（8）Apple AdServices' },
    [
      'legal.privacy_content.sdk_module_adservices_framework',
      'legal.privacy_content.purpose_of_processing_generate_apple_ads',
      'legal.privacy_content.type_of_information_collected_apple_ads',
      'legal.privacy_content.developer_apple_inc',
    ],
    [['legal.privacy_content.apple_adservices_official_description', 'apple-ad-services']],
  ),
]

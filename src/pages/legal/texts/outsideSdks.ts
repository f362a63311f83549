/** The outside SDKs of the phone builds: what each is for, what it collects, and who makes it. */
import type { PartnerPolicy } from '@/utils/partnerPolicies'
import type { Block, ClauseOf, Run } from './legalText'

type Family = 'legal.privacy_content.'
type Clause = ClauseOf<Family>

function sdk(
  name: Run<Family>,
  lines: Clause[],
  links: [text: Clause, to: PartnerPolicy][],
): Block<Family> {
  return { entry: name, body: [...lines, ...links.map(([link, to]) => ({ link, to }))] }
}

export const androidSdks: Block<Family>[] = [
  sdk(
    'text_1_wechat_opensdk_android',
    [
      'sdk_package_name_com_tencent_mm',
      'purpose_of_processing_used_to_support',
      'collection_information_types_device_identifier_such',
      'developer_shenzhen_tencent_computer_system_co',
    ],
    [['sdk_privacy_policy_link_wechat_android', 'wechat-sdk']],
  ),
  sdk(
    'text_2_message_push_sdk_android',
    [
      'sdk_package_name_com_igexin_sdk',
      'purpose_of_processing_push_application_related',
      'collection_information_type_device_information_device',
      'developer_daily_interactive_co_ltd',
    ],
    [['sdk_privacy_policy_link_push_android', 'getui']],
  ),
  sdk(
    'text_3_one_click_authentication_sdk_android',
    [
      'sdk_package_name_com_g_gysdk',
      'processing_purpose_used_to_implement_one',
      'collection_information_type_device_information_device_2',
      'developer_daily_interactive_co_ltd',
    ],
    [['sdk_privacy_policy_link_push_android', 'getui']],
  ),
  sdk(
    'text_4_number_authentication',
    [
      'sdk_package_name_com_cmic_gen',
      'processing_purpose_used_for_one_click',
      'type_of_information_collected_network_type',
      'developer_china_mobile_internet_co_ltd',
    ],
    [['sdk_privacy_policy_link_number_authentication', 'china-mobile']],
  ),
  sdk(
    'text_5_china_unicom_certification_sdk',
    [
      'sdk_package_name_com_unicom_online',
      'processing_purpose_used_for_one_click',
      'type_of_information_collected_network_type_2',
      'developer_unicom_online_information_technology_co',
    ],
    [['sdk_privacy_policy_link_unicom_certification', 'china-unicom']],
  ),
  sdk(
    'text_6_the_mobile_smart_terminal_supplements',
    [
      'sdk_package_name_com_bun_miitmdid',
      'purpose_of_processing_used_to_obtain',
      'types_of_collected_information_device_manufacturer',
      'developer_china_academy_of_information_and',
    ],
    [['sdk_privacy_policy_link_device_identifier', 'device-identifier']],
  ),
  sdk(
    'text_7_tencent_cloud_object_storage_cos',
    [
      'sdk_package_name_com_tencent_qcloud',
      'processing_purpose_used_to_support_the',
      'type_of_information_collected_network_status',
      'developer_shenzhen_tencent_computer_system_co',
    ],
    [['tencent_cloud_privacy_statement', 'tencent-cloud']],
  ),
  sdk(
    'text_8_umeng_mobile_statistics_sdk',
    [
      'sdk_package_name_com_umeng_analytics',
      'purpose_of_processing_used_to_apply',
      'type_of_information_collected_device_identifier',
      'developer_umeng_tongxin_beijing_technology_co',
    ],
    [['sdk_privacy_policy_link_umeng_statistics', 'umeng']],
  ),
  sdk(
    { plain: '（9）Crash SDK' },
    [
      'sdk_package_name_com_uc_crashsdk',
      'processing_purpose_used_for_crash_log',
      'collection_information_types_device_information_operating',
      'developer_guangzhou_dongjing_computer_technology_co',
    ],
    [['sdk_privacy_policy_link_crash_log', 'crash-sdk']],
  ),
  sdk(
    'text_10_umeng_application_performance_monitoring_sdk',
    [
      'sdk_package_name_com_umeng_umcrash',
      'processing_purpose_used_for_application_crash',
      'collection_information_types_device_identifier_oaid',
      'developer_umeng_tongxin_beijing_technology_co',
    ],
    [['sdk_privacy_policy_link_umeng_statistics', 'umeng']],
  ),
  sdk(
    'text_11_massive_engine_conversion_sdk_android',
    [
      'sdk_package_name_com_bytedance_ads',
      'purpose_of_processing_for_attribution_of',
      'type_of_information_collected_device_brand',
      'developer_beijing_juliang_engine_network_technology',
    ],
    [['sdk_privacy_policy_link_conversion_android', 'ocean-engine']],
  ),
  sdk(
    'text_12_zhuoxin_id_sdk',
    [
      'purpose_of_processing_cooperate_with_push_sdk',
      'type_of_information_collected_device_weak',
      'developer_zhonghu_zhi_an_beijing_technology',
    ],
    [['sdk_privacy_policy_link_zhuoxin_id', 'zhuoxin-id']],
  ),
  sdk(
    'text_13_manufacturers_push_sdk_android_offline',
    [
      'processing_purpose_only_used_to_deliver',
      'huawei_push_sdk_com_huawei_hms',
      'honor_push_sdk_may_handle_aaid',
      'xiaomi_push_sdk_may_handle_oaid',
      'oppo_push_sdk_may_handle_registerid',
      'vivo_push_sdk_may_process_device',
      'the_above_mentioned_sdks_are_all',
    ],
    [
      ['huawei_push_sdk_privacy_statement', 'huawei-push'],
      ['honor_push_sdk_privacy_statement', 'honor-push'],
      ['xiaomi_push_sdk_privacy_policy', 'xiaomi-push'],
      ['oppo_push_sdk_personal_information_protection', 'oppo-push'],
      ['vivo_push_sdk_privacy_policy', 'vivo-push'],
    ],
  ),
  sdk(
    'text_14_huawei_hms_ads_identifier_sdk',
    [
      'sdk_package_name_com_huawei_hms',
      'purpose_of_processing_oaid_and_limit',
      'collection_information_type_oaid_limit_advertising',
      'developer_huawei_software_technology_co_ltd',
    ],
    [['huawei_consumer_business_privacy_statement', 'huawei']],
  ),
  sdk(
    'text_15_honor_ads_identifier_sdk',
    [
      'sdk_package_name_com_hihonor_ads',
      'purpose_of_processing_oaid_and_limit',
      'collection_information_type_oaid_limit_advertising',
      'developer_shenzhen_glory_software_technology_co',
    ],
    [['glory_privacy_and_personal_information_protection', 'honor']],
  ),
  sdk(
    'text_16_douyin_payment_opensdk_android_app',
    [
      'sdk_package_name_com_ss_android',
      'provider_douyin_payment_technology_co_ltd',
      'usage_scenario_when_you_agree_to',
      'purpose_of_processing_complete_douyin_payment',
      'type_of_information_collected_device_ip',
      'collection_method_when_you_use_the',
      'permission_description_according_to_the_official',
    ],
    [['douyin_payment_opensdk_privacy_statement', 'douyin-pay']],
  ),
]

export const iosSdks: Block<Family>[] = [
  sdk(
    'text_1_apple_apple_in_app_payment',
    [
      'purpose_of_processing_access_apple_s',
      'type_of_information_collected_purchase_receipt',
      'provider_s_company_apple_inc',
    ],
    [['apple_privacy_policy', 'apple']],
  ),
  sdk(
    'text_2_wechat_opensdk_ios',
    [
      'sdk_package_name_com_tencent_mm',
      'purpose_of_processing_to_support_the',
      'collection_information_type_device_network_status',
      'developer_shenzhen_tencent_computer_system_co',
    ],
    [['wechat_open_sdk_personal_information_processing', 'wechat-sdk']],
  ),
  sdk(
    'text_3_message_push_sdk_ios',
    [
      'sdk_package_name_com_getui',
      'purpose_of_processing_push_application_related_2',
      'collection_information_type_necessary_push_association',
      'developer_daily_interactive_co_ltd',
    ],
    [['personal_twitter_user_privacy_policy', 'getui']],
  ),
  sdk(
    'text_4_umeng_mobile_statistics_sdk',
    [
      'sdk_package_name_com_umeng_analytics',
      'purpose_of_processing_used_for_application',
      'type_of_information_collected_device_identifier_2',
      'developer_umeng_tongxin_beijing_technology_co',
    ],
    [['umeng_privacy_policy', 'umeng']],
  ),
  sdk(
    'text_5_tencent_cloud_object_storage_cos',
    [
      'sdk_package_name_com_tencent_qcloud',
      'processing_purpose_used_to_support_the',
      'type_of_information_collected_network_status',
      'developer_shenzhen_tencent_computer_system_co',
    ],
    [['tencent_cloud_privacy_statement', 'tencent-cloud']],
  ),
  sdk(
    'text_6_massive_engine_conversion_sdk_ios',
    [
      'sdk_module_bdasignalsdk',
      'purpose_of_processing_for_attribution_of',
      'type_of_information_collected_device_brand_2',
      'developer_beijing_juliang_engine_network_technology',
    ],
    [['sdk_privacy_policy_link_conversion_android', 'ocean-engine']],
  ),
  sdk(
    'text_7_tencent_advertising_guangdiantong_conversion_sdk',
    [
      'sdk_module_gdtaction_2_1_4',
      'purpose_of_processing_read_caid_after',
      'collect_information_types_caid_idfv_and',
      'developer_shenzhen_tencent_computer_system_co',
    ],
    [['guangdiantong_transformation_ios_sdk_development_guidelines', 'tencent-ads']],
  ),
  sdk(
    { plain: '（8）Apple AdServices' },
    [
      'sdk_module_adservices_framework',
      'purpose_of_processing_generate_apple_ads',
      'type_of_information_collected_apple_ads',
      'developer_apple_inc',
    ],
    [['apple_adservices_official_description', 'apple-ad-services']],
  ),
]

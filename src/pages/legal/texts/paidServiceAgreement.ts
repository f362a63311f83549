/** The agreement on paid services, with the rules of automatic renewal. */
import type { LegalText } from './legalText'

export const paidServiceAgreement: LegalText<'legal.paid_service_agreement.'> = {
  family: 'legal.paid_service_agreement.',
  title: 'qova_paid_service_agreement',
  subtitle: 'including_automatic_renewal_service_rules',
  dates: ['version_update_date_july_8_2026', 'effective_date_july_8_2026'],
  sections: [
    { body: ['you_are_welcome_to_use_the', 'the_qova_paid_service_agreement_hereinafter'] },
    {
      body: [
        { lead: 'in_order_to_protect_your_legitimate' },
        {
          list: [
            'text_1_clauses_exempting_or_limiting_the',
            'text_2_clauses_stipulating_dispute_resolution_methods',
            'text_3_the_validity_period_and_clearing',
            'text_4_rules_regarding_automatic_renewal_deduction',
          ],
        },
        'once_you_take_actions_including_but',
      ],
    },
    {
      heading: 'text_1_service_description_and_definition',
      body: [
        'text_1_1_paid_services_refers_to',
        'text_1_2_membership_service_refers_to',
        'text_1_3_points_refers_to_virtual',
        'text_1_4_single_payment_service_refers',
      ],
    },
    {
      heading: 'text_2_account_management_and_usage_specifications',
      body: [
        'text_2_1_account_ownership_the_ownership',
        'text_2_2_sharing_transfer_prohibited_paid',
        { list: ['risk_warning_if_the_system_detects'] },
        'text_2_3_guest_not_logged_in',
      ],
    },
    {
      heading: 'text_3_member_service_rules',
      body: [
        'text_3_1_membership_levels_and_rights',
        'text_3_2_service_validity_period_the',
        'text_3_3_rights_adjustment_you_understand',
      ],
    },
    {
      heading: 'text_4_points_usage_rules',
      body: [
        { lead: 'this_clause_involves_your_asset_rights' },
        'text_4_1_points_acquisition_you_can',
        'text_4_2_points_classification_and_validity',
        {
          list: [
            'text_1_member_gift_credits_subscription_credits',
            'text_2_recharge_credits_long_term_credits',
            'text_3_activity_gift_credits_marketing_credits',
          ],
        },
        'text_4_3_consumption_order_when_deducting',
      ],
    },
    {
      heading: 'text_5_charging_and_cancellation_policy',
      body: [
        'text_5_1_charging_standards_the_price',
        'text_5_2_payment_you_should_activate',
        'text_5_3_refund_rules',
        {
          list: [
            'characteristics_of_virtual_goods_in_view',
            'exception_if_you_are_completely_unable',
          ],
        },
      ],
    },
    {
      heading: 'text_6_intellectual_property_rights_and_commercial',
      body: [
        'text_6_1_platform_rights_the_qova',
        'text_6_2_attribution_of_generated_content',
        { list: ['paid_membership_if_you_are_a', 'non_member_free_user_if_you'] },
        'text_6_3_liability_for_infringement',
        { list: ['you_guarantee_that_the_lyrics_audio', 'if_an_infringement_dispute_occurs_due'] },
      ],
    },
    {
      heading: 'text_7_disclaimer',
      body: ['text_7_1_technical_limitations_you_understand', 'text_7_2_force_majeure_for_service'],
    },
    {
      heading: 'text_8_protection_of_minors',
      body: ['text_8_1_applicable_crowd_this_product', 'text_8_2_refund_restrictions_if_the'],
    },
    {
      heading: 'appendix_automatic_renewal_service_rules',
      body: [
        'if_you_choose_to_activate_automatic',
        { sub: 'text_1_authorization_and_deduction' },
        'for_the_convenience_of_you_maintaining',
        {
          list: [
            'deduction_time_usually_within_24_hours',
            'deduction_failure_if_the_deduction_fails',
          ],
        },
        { sub: 'text_2_price_adjustment' },
        'automatic_renewal_is_performed_according_to',
        { sub: 'text_3_renewal_reminder' },
        'in_accordance_with_relevant_laws_and',
        { sub: 'text_4_cancel_the_automatic_renewal_unsubscription' },
        'you_have_the_right_to_choose',
        {
          list: [
            'apple_ios_users_settings_apple_id',
            'wechat_pay_me_service_wallet_payment',
            'alipay_my_user_protection_center_settings',
            'in_app_operation_enter_my_member',
          ],
        },
      ],
    },
    {
      heading: 'text_9_legal_jurisdiction_and_contact_information',
      body: [
        'text_9_1_applicable_law_the_interpretation',
        'text_9_2_dispute_resolution_for_disputes',
        'text_9_3_contact_us_if_you',
      ],
    },
    {
      heading: 'appendix_2_apple_subscription_supplementary_terms',
      body: [
        'if_you_purchase_a_subscription_through',
        'text_1_payment_method_payment_will_be',
        'text_2_automatic_renewal_the_subscription_will',
        'text_3_renewal_deduction_your_account_will',
        'text_4_manage_and_cancel_subscriptions_you',
        'text_5_free_trial_if_a_free',
        'text_6_user_agreement_eula_by_purchasing',
      ],
    },
  ],
}

/** The agreement on paid services, with the rules of automatic renewal. */
import type { LegalText } from './legalText'

/**
 * Apart from the field names, this object holds only dotted keys, so the wording of the agreement
 * is changed where those keys are defined and not here. Body entries are flat siblings: a `list`
 * is tied to the paragraph before it, and a `sub` to what follows it, by position alone, so they
 * must be moved together. For example, key `text_4_2_...` on points classification is followed by
 * a list of three credit kinds, and then `text_4_3_...` resumes the paragraphs. Clause numbers are
 * part of the key names, so reordering entries does not renumber them. The first two sections have
 * no `heading`, which `LegalText` must therefore allow.
 */
export const paidServiceAgreement: LegalText = {
  title: 'legal.paid_service_agreement.qova_paid_service_agreement',
  subtitle: 'legal.paid_service_agreement.including_automatic_renewal_service_rules',
  dates: [
    'legal.paid_service_agreement.version_update_date_july_8_2026',
    'legal.paid_service_agreement.effective_date_july_8_2026',
  ],
  sections: [
    {
      body: [
        'legal.paid_service_agreement.you_are_welcome_to_use_the',
        'legal.paid_service_agreement.the_qova_paid_service_agreement_hereinafter',
      ],
    },
    {
      body: [
        { lead: 'legal.paid_service_agreement.in_order_to_protect_your_legitimate' },
        {
          list: [
            'legal.paid_service_agreement.text_1_clauses_exempting_or_limiting_the',
            'legal.paid_service_agreement.text_2_clauses_stipulating_dispute_resolution_methods',
            'legal.paid_service_agreement.text_3_the_validity_period_and_clearing',
            'legal.paid_service_agreement.text_4_rules_regarding_automatic_renewal_deduction',
          ],
        },
        'legal.paid_service_agreement.once_you_take_actions_including_but',
      ],
    },
    {
      heading: 'legal.paid_service_agreement.text_1_service_description_and_definition',
      body: [
        'legal.paid_service_agreement.text_1_1_paid_services_refers_to',
        'legal.paid_service_agreement.text_1_2_membership_service_refers_to',
        'legal.paid_service_agreement.text_1_3_points_refers_to_virtual',
        'legal.paid_service_agreement.text_1_4_single_payment_service_refers',
      ],
    },
    {
      heading: 'legal.paid_service_agreement.text_2_account_management_and_usage_specifications',
      body: [
        'legal.paid_service_agreement.text_2_1_account_ownership_the_ownership',
        'legal.paid_service_agreement.text_2_2_sharing_transfer_prohibited_paid',
        { list: ['legal.paid_service_agreement.risk_warning_if_the_system_detects'] },
        'legal.paid_service_agreement.text_2_3_guest_not_logged_in',
      ],
    },
    {
      heading: 'legal.paid_service_agreement.text_3_member_service_rules',
      body: [
        'legal.paid_service_agreement.text_3_1_membership_levels_and_rights',
        'legal.paid_service_agreement.text_3_2_service_validity_period_the',
        'legal.paid_service_agreement.text_3_3_rights_adjustment_you_understand',
      ],
    },
    {
      heading: 'legal.paid_service_agreement.text_4_points_usage_rules',
      body: [
        { lead: 'legal.paid_service_agreement.this_clause_involves_your_asset_rights' },
        'legal.paid_service_agreement.text_4_1_points_acquisition_you_can',
        'legal.paid_service_agreement.text_4_2_points_classification_and_validity',
        {
          list: [
            'legal.paid_service_agreement.text_1_member_gift_credits_subscription_credits',
            'legal.paid_service_agreement.text_2_recharge_credits_long_term_credits',
            'legal.paid_service_agreement.text_3_activity_gift_credits_marketing_credits',
          ],
        },
        'legal.paid_service_agreement.text_4_3_consumption_order_when_deducting',
      ],
    },
    {
      heading: 'legal.paid_service_agreement.text_5_charging_and_cancellation_policy',
      body: [
        'legal.paid_service_agreement.text_5_1_charging_standards_the_price',
        'legal.paid_service_agreement.text_5_2_payment_you_should_activate',
        'legal.paid_service_agreement.text_5_3_refund_rules',
        {
          list: [
            'legal.paid_service_agreement.characteristics_of_virtual_goods_in_view',
            'legal.paid_service_agreement.exception_if_you_are_completely_unable',
          ],
        },
      ],
    },
    {
      heading: 'legal.paid_service_agreement.text_6_intellectual_property_rights_and_commercial',
      body: [
        'legal.paid_service_agreement.text_6_1_platform_rights_the_qova',
        'legal.paid_service_agreement.text_6_2_attribution_of_generated_content',
        {
          list: [
            'legal.paid_service_agreement.paid_membership_if_you_are_a',
            'legal.paid_service_agreement.non_member_free_user_if_you',
          ],
        },
        'legal.paid_service_agreement.text_6_3_liability_for_infringement',
        {
          list: [
            'legal.paid_service_agreement.you_guarantee_that_the_lyrics_audio',
            'legal.paid_service_agreement.if_an_infringement_dispute_occurs_due',
          ],
        },
      ],
    },
    {
      heading: 'legal.paid_service_agreement.text_7_disclaimer',
      body: [
        'legal.paid_service_agreement.text_7_1_technical_limitations_you_understand',
        'legal.paid_service_agreement.text_7_2_force_majeure_for_service',
      ],
    },
    {
      heading: 'legal.paid_service_agreement.text_8_protection_of_minors',
      body: [
        'legal.paid_service_agreement.text_8_1_applicable_crowd_this_product',
        'legal.paid_service_agreement.text_8_2_refund_restrictions_if_the',
      ],
    },
    {
      heading: 'legal.paid_service_agreement.appendix_automatic_renewal_service_rules',
      body: [
        'legal.paid_service_agreement.if_you_choose_to_activate_automatic',
        { sub: 'legal.paid_service_agreement.text_1_authorization_and_deduction' },
        'legal.paid_service_agreement.for_the_convenience_of_you_maintaining',
        {
          list: [
            'legal.paid_service_agreement.deduction_time_usually_within_24_hours',
            'legal.paid_service_agreement.deduction_failure_if_the_deduction_fails',
          ],
        },
        { sub: 'legal.paid_service_agreement.text_2_price_adjustment' },
        'legal.paid_service_agreement.automatic_renewal_is_performed_according_to',
        { sub: 'legal.paid_service_agreement.text_3_renewal_reminder' },
        'legal.paid_service_agreement.in_accordance_with_relevant_laws_and',
        { sub: 'legal.paid_service_agreement.text_4_cancel_the_automatic_renewal_unsubscription' },
        'legal.paid_service_agreement.you_have_the_right_to_choose',
        {
          list: [
            'legal.paid_service_agreement.apple_ios_users_settings_apple_id',
            'legal.paid_service_agreement.wechat_pay_me_service_wallet_payment',
            'legal.paid_service_agreement.alipay_my_user_protection_center_settings',
            'legal.paid_service_agreement.in_app_operation_enter_my_member',
          ],
        },
      ],
    },
    {
      heading: 'legal.paid_service_agreement.text_9_legal_jurisdiction_and_contact_information',
      body: [
        'legal.paid_service_agreement.text_9_1_applicable_law_the_interpretation',
        'legal.paid_service_agreement.text_9_2_dispute_resolution_for_disputes',
        'legal.paid_service_agreement.text_9_3_contact_us_if_you',
      ],
    },
    {
      heading: 'legal.paid_service_agreement.appendix_2_apple_subscription_supplementary_terms',
      body: [
        'legal.paid_service_agreement.if_you_purchase_a_subscription_through',
        'legal.paid_service_agreement.text_1_payment_method_payment_will_be',
        'legal.paid_service_agreement.text_2_automatic_renewal_the_subscription_will',
        'legal.paid_service_agreement.text_3_renewal_deduction_your_account_will',
        'legal.paid_service_agreement.text_4_manage_and_cancel_subscriptions_you',
        'legal.paid_service_agreement.text_5_free_trial_if_a_free',
        'legal.paid_service_agreement.text_6_user_agreement_eula_by_purchasing',
      ],
    },
  ],
}

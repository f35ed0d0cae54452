-- Lotte's Piggy Bank. Each order fills it by its PiggyBankReward.
SKU = "piggy_bank.2_99"
